/*
 * Drives the duel music against fake audio classes and fake timers, and tests the score as plain
 * data. `duelMusic` is imported anew in each test that uses it, after the fakes are in place,
 * because it and `duelAudio` keep their state in module variables. What was played is then read
 * from the three lists below.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { duelNoteFrequency, notesOfStep, notesOfStinger } from './duelScore'

// A stand-in for Web Audio whose clock follows the fake timers. It records when notes start and how the volume changes.
const notes: number[] = []
/**
 * Holds only the targets of the master gain's ramps, not those of single notes.
 */
const volumes: number[] = []
/**
 * The last entry is the newest output, and the length tells whether a new one was opened.
 */
const contexts: FakeContext[] = []

/**
 * A ramp takes its target value at once, since the tests look at targets and not at the curve.
 */
class FakeParam {
  value = 0
  cancelScheduledValues() {}
  setValueAtTime() {}
  exponentialRampToValueAtTime(value: number) {
    this.value = value
  }
}
class FakeContext {
  startedAt = performance.now()
  state = 'running'
  sampleRate = 1000
  destination = {}
  get currentTime() {
    return (performance.now() - this.startedAt) / 1000
  }
  createBuffer = () => ({ duration: 0.2, getChannelData: () => new Float32Array(200) })
  resume = async () => {}
  suspend = async () => {}
  close = async () => {
    this.state = 'closed'
  }
  constructor() {
    contexts.push(this)
  }
}
class FakeNode {
  gain = new FakeParam()
  frequency = new FakeParam()
  connect = (next: unknown) => {
    // Only the master gain connects straight to the destination, so this is where it can be told
    // from the other nodes. From then on its ramps are recorded.
    if (next === contexts.at(-1)?.destination) {
      this.gain.exponentialRampToValueAtTime = value => {
        volumes.push(value)
      }
    }
    return next
  }
  disconnect() {}
  /**
   * The silent source that keeps the output awake also lands here, without a time, whenever an
   * output opens.
   */
  start = (at: number) => void notes.push(at)
  stop() {}
}

beforeEach(() => {
  vi.resetModules()
  vi.useFakeTimers()
  // The fakes hold on to these arrays, so they are emptied in place.
  for (const list of [notes, volumes, contexts]) list.length = 0
  vi.stubGlobal('AudioContext', FakeContext)
  const nodes = ['Gain', 'Oscillator', 'ConstantSource', 'AudioBufferSource', 'BiquadFilter']
  for (const name of nodes) vi.stubGlobal(`${name}Node`, FakeNode)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  localStorage.clear()
})

const openMusic = () => import('./duelMusic')
const isOpen = () => contexts.at(-1)?.state === 'running'

test('the scale and the steps play what they should', () => {
  // The scale has 7 steps, so step 7 is one octave above 110. Step -3 is the fifth note of the
  // octave below: 7 - 12 = -5 semitones, which gives about 82.
  expect([0, 3, 6, 7, -3].map(step => Math.round(duelNoteFrequency(step)))).toEqual([110, 147, 196, 220, 82])
  const counts = (mode: Parameters<typeof notesOfStep>[0], from: number) =>
    Array.from({ length: 16 }, (_, index) => {
      // Each digit counts what starts on one sixteenth of the bar. In `think` a 2 is drum and
      // bass, and a 1 is a hat. The second bar adds a note at position 14.
      const { tones, noises } = notesOfStep(mode, from + index)
      return tones.length + noises.length
    }).join('')
  expect(counts('rest', 0)).toBe('1000000000000000')
  expect(counts('think', 0)).toBe('2010001020001000')
  expect(counts('think', 16)).toBe('2010001020001010')
  expect(counts('hurry', 0)).toBe('4121212141113111')
})

test('nothing is too low for the speaker of a phone', () => {
  // 64 steps are four bars, one full round of the roots.
  const steps = Array.from({ length: 64 }, (_, step) => step)
  const played = [
    ...(['think', 'hurry', 'rest'] as const).flatMap(mode => steps.map(step => notesOfStep(mode, step))),
    ...(['win', 'lose', 'draw', 'timeout'] as const).map(notesOfStinger),
  ]
  const frequencies = played.flatMap(({ tones }) => tones.map(({ frequency }) => frequency))
  expect(Math.min(...frequencies)).toBeGreaterThan(300)
})

test('the phrase of a win is heard to its end, and does not end music that has started since', async () => {
  const music = await openMusic()
  music.setDuelMusicMode('rest')
  vi.advanceTimersByTime(1000)
  // At the end of a duel the page plays the phrase, and then removes what played the turn.
  music.playDuelStinger('win')
  music.stopDuelMusic()
  volumes.length = 0
  notes.length = 0
  // The phrase reserves 2200 ms. The fade is therefore still to come at 2100 and done at 2300, and
  // the output closes 2600 ms after the fade began.
  vi.advanceTimersByTime(2100)
  expect([volumes, notes]).toEqual([[], []])
  vi.advanceTimersByTime(200)
  expect(volumes).toEqual([0.0001])
  expect(isOpen()).toBe(true)
  vi.advanceTimersByTime(2600)
  expect(isOpen()).toBe(false)

  // The output was closed, so this opens a new one whose clock starts at 0. Starting the music
  // must cancel the end that the phrase left pending, or notes would stop well before second 9.
  music.playDuelStinger('draw')
  music.stopDuelMusic()
  music.setDuelMusicMode('think')
  vi.advanceTimersByTime(10_000)
  expect(isOpen()).toBe(true)
  expect(notes.at(-1)).toBeGreaterThan(9)
})

test('the music silences the other players, and stays silent once one of them starts over it', async () => {
  const music = await openMusic()
  const { takeSoundTurn } = await import('@/media/soundTurn')
  const song = { pause: vi.fn() }
  takeSoundTurn(song)
  music.setDuelMusicMode('think')
  expect(song.pause).toHaveBeenCalledTimes(1)

  // This pauses the music's own player, which then ignores a change of mode until `stopDuelMusic`
  // clears the interruption.
  takeSoundTurn(song)
  vi.advanceTimersByTime(1000)
  notes.length = 0
  music.setDuelMusicMode('rest')
  vi.advanceTimersByTime(5000)
  expect([notes, song.pause.mock.calls.length]).toEqual([[], 1])

  music.stopDuelMusic()
  music.setDuelMusicMode('think')
  vi.advanceTimersByTime(1000)
  expect(notes.length).toBeGreaterThan(0)
})

test('stopping and starting again soon keeps the output, and switching off ends even a phrase', async () => {
  const music = await openMusic()
  music.setDuelMusicMode('think')
  music.stopDuelMusic()
  // 2500 ms is just short of the 2600 after which the output closes, so the new start can still
  // keep it.
  vi.advanceTimersByTime(2500)
  music.setDuelMusicMode('think')
  vi.advanceTimersByTime(5000)
  expect(contexts).toHaveLength(1)

  music.playDuelStinger('lose')
  volumes.length = 0
  // Unlike `stopDuelMusic`, switching off fades at once, although the phrase has 2200 ms left.
  music.setDuelMusicOn(false)
  expect(volumes).toEqual([0.0001])
  vi.advanceTimersByTime(3000)
  music.setDuelMusicMode('think')
  music.playDuelStinger('win')
  // The only output has closed by now, and with the music off neither call may open another.
  expect([contexts.length, isOpen()]).toEqual([1, false])
})
