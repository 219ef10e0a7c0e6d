/*
 * Runs the voice recorder component against a fake MediaRecorder and fake timers, and checks the
 * bar heights of the waveform on plain arrays of samples. openRecorder renders the component with
 * a stubbed microphone stream and returns the spies that the tests assert on. The fake recorder
 * delivers the shared variable sound when it stops, so a test that wants another content sets it
 * before the recording ends. The clock moves through pass, which also lets pending promises settle
 * inside act.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isPageHeld } from '@/core/pageHold'
import { takeSoundTurn } from '@/media/soundTurn'
import { peaksOf } from './recordingMeasures'
import { VoiceRecorder } from './VoiceRecorder'

vi.mock('./waveformDrawing', () => ({ drawLiveLevels: () => () => {}, edgeFadeMask: '' }))

let sound = ''

class FakeRecorder {
  static isTypeSupported = (type: string) => type === 'audio/mp4'
  state = 'recording'
  mimeType: string
  ondataavailable?: (event: { data: Blob }) => void
  onstop?: () => void
  constructor(_stream: unknown, { mimeType }: { mimeType: string }) {
    this.mimeType = mimeType
  }
  start() {}
  stop() {
    this.state = 'inactive'
    // The events come after stop has returned, the data before the stop event, which is the order
    // a real MediaRecorder keeps.
    queueMicrotask(() => {
      this.ondataavailable?.({ data: new Blob([sound]) })
      this.onstop?.()
    })
  }
}

async function openRecorder({ isAllowed = true } = {}) {
  const track = { readyState: 'live', stop: vi.fn() }
  const stream = { getTracks: () => [track], getAudioTracks: () => [track] }
  const getUserMedia = () => (isAllowed ? Promise.resolve(stream) : Promise.reject(new Error('refused')))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  const onDone = vi.fn()
  const { unmount } = render(<VoiceRecorder noteId="n" onStarted={() => {}} onDone={onDone} onCancel={() => {}} />)
  // Lets the getUserMedia promise settle, so that a test starts with a running recording or with
  // the refusal on screen.
  await pass(0)
  return { track, onDone, unmount }
}

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  sound = 'voice'
  vi.useFakeTimers()
  vi.stubGlobal('MediaRecorder', FakeRecorder)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a recording silences the music, holds off updates, and is handed over by itself after ten minutes', async () => {
  const music = { pause: vi.fn() }
  // The music holds the sound turn first, so its one pause call shows that the recorder took the
  // turn over.
  takeSoundTurn(music)
  expect(isPageHeld()).toBe(false)
  const { onDone } = await openRecorder()
  expect([music.pause.mock.calls.length, isPageHeld()]).toEqual([1, true])
  await pass(65_000)
  expect(screen.getByRole('timer').textContent).toBe('۱:۰۵')
  expect(onDone).not.toHaveBeenCalled()
  // 65 s and 540 s make 605 s, which is past the limit, yet the recording handed over measures
  // 600,000 ms. Its size of 5 is the five bytes of 'voice'.
  await pass(540_000)
  expect(onDone.mock.calls.map(([{ sound, elapsedMs }]) => [sound.type, sound.size, elapsedMs])).toEqual([
    ['audio/mp4', 5, 600_000],
  ])
  expect(isPageHeld()).toBe(false)
})

test.each([
  ['is closed while it records', false, 1],
  ['was cancelled', true, 0],
])(
  'a recorder that %s releases the microphone, and only a cancelled recording is lost',
  async (_, isCancelled, handedOver) => {
    const { track, onDone, unmount } = await openRecorder()
    if (isCancelled) fireEvent.click(screen.getByRole('button', { name: 'انصراف' }))
    unmount()
    await pass(1000)
    expect(onDone).toHaveBeenCalledTimes(handedOver)
    expect(track.stop).toHaveBeenCalled()
  },
)

test('a recording without sound says so and releases the microphone', async () => {
  sound = ''
  const { track, onDone } = await openRecorder()
  fireEvent.click(screen.getByRole('button', { name: 'پایان و افزودن' }))
  await pass(0)
  expect(screen.getByRole('alert').textContent).toContain('چیزی ضبط نشد.')
  expect(onDone).not.toHaveBeenCalled()
  expect(track.stop).toHaveBeenCalled()
})

test('a refused microphone says so', async () => {
  await openRecorder({ isAllowed: false })
  expect(screen.getByRole('alert').textContent).toContain('به میکروفون دسترسی نداریم.')
})

test('the bars show each stretch against the loudest, and silence still has a bar', () => {
  // 480 samples make 48 bars of 10 samples each. The first peaks at 0.4, whatever its sign, and
  // becomes 1; the second is 0.2 / 0.4 = 0.5; the silent rest gets the floor of 0.05.
  const samples = new Float32Array(480).fill(-0.4, 0, 10).fill(0.2, 10, 20)
  expect(peaksOf(samples)).toEqual([1, 0.5, ...Array(46).fill(0.05)])
  expect(peaksOf(new Float32Array(3))).toEqual(Array(48).fill(0.05))
})
