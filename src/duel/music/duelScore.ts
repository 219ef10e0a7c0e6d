// What the duel's music plays, as plain data. All of it is made on the device from oscillators and noise.

export type DuelMusicMode = 'think' | 'hurry' | 'rest'
export type DuelStinger = 'win' | 'lose' | 'draw' | 'timeout'

/** Times are in seconds, and `at` counts from the start of the step or the phrase. */
export interface DuelTone {
  at?: number
  frequency: number
  duration: number
  peak: number
  wave?: OscillatorType
  /** Where the frequency glides to. */
  glide?: number
}

export interface DuelNoise {
  at?: number
  duration: number
  peak: number
  /** Lets only higher frequencies pass. */
  above: number
}

export interface DuelNotes {
  tones: DuelTone[]
  noises: DuelNoise[]
}

const beatsPerMinute: Record<DuelMusicMode, number> = { think: 104, hurry: 138, rest: 80 }

/** A step is a sixteenth note. */
export const stepSeconds = (mode: DuelMusicMode) => 60 / beatsPerMinute[mode] / 4

const stepsPerBar = 16

const lowestNote = 110
const scale = [0, 1, 4, 5, 7, 8, 10]

/** The scale goes on in both directions: a step below 0 is in the octave below. */
export function duelNoteFrequency(step: number, octaveShift = 0) {
  const octave = Math.floor(step / scale.length)
  const semitones = scale[step - octave * scale.length]! + 12 * (octave + octaveShift)
  return lowestNote * 2 ** (semitones / 12)
}

/** The scale step on which each of four bars rests. */
const roots = [0, 0, 1, -3]
const kicks = [0, 8]
const hats = [2, 6, 12]
const arpeggio = [0, 2, 4, 5]

/** The speaker of a phone hardly plays what is below 300 Hz, so the bass and the drum are above that. */
const bassOctave = 2
const drum = { frequency: 560, glide: 180, wave: 'sine' } as const

/** Returns what one step of the loop plays. `counter` is the number of steps before it. */
export function notesOfStep(mode: DuelMusicMode, counter: number): DuelNotes {
  const position = counter % stepsPerBar
  const bar = Math.floor(counter / stepsPerBar)
  const root = roots[bar % roots.length]!
  const tones: DuelTone[] = []
  const noises: DuelNoise[] = []
  if (mode === 'rest') {
    if (position === 0)
      tones.push({ frequency: duelNoteFrequency(root, bassOctave), duration: 1.6, peak: 0.16, wave: 'sine' })
    return { tones, noises }
  }

  if (kicks.includes(position)) {
    tones.push({ ...drum, duration: 0.14, peak: 0.3 })
    tones.push({ frequency: duelNoteFrequency(root, bassOctave), duration: 0.6, peak: 0.22 })
  }
  if (hats.includes(position)) noises.push({ duration: 0.06, peak: 0.16, above: 5200 })
  if (mode === 'hurry') {
    const frequency = duelNoteFrequency(root + arpeggio[position % arpeggio.length]!, 2)
    tones.push({ frequency, duration: 0.09, peak: 0.05, wave: 'square' })
    if (position % 4 === 0) noises.push({ duration: 0.025, peak: 0.22, above: 8000 })
  } else if (position === 14 && bar % 2 === 1) {
    tones.push({ frequency: duelNoteFrequency(root + 4, bassOctave), duration: 0.3, peak: 0.12 })
  }
  return { tones, noises }
}

const phrases: Record<DuelStinger, [step: number, at: number, duration: number][]> = {
  win: [
    [0, 0, 0.14],
    [2, 0.12, 0.14],
    [4, 0.24, 0.14],
    [7, 0.36, 0.7],
    [9, 0.36, 0.7],
    [11, 0.36, 0.7],
  ],
  lose: [
    [4, 0, 0.3],
    [3, 0.28, 0.3],
    [2, 0.56, 0.3],
    [1, 0.84, 0.3],
    [0, 1.12, 0.9],
  ],
  draw: [
    [0, 0, 0.2],
    [4, 0.2, 0.2],
    [7, 0.4, 0.6],
  ],
  timeout: [
    [1, 0, 0.3],
    [0, 0.16, 0.6],
  ],
}

/** No phrase is longer than this. */
export const longestStingerMs = 2200

export function notesOfStinger(kind: DuelStinger): DuelNotes {
  const look = { peak: kind === 'timeout' ? 0.3 : 0.22, wave: kind === 'lose' ? 'sawtooth' : 'triangle' } as const
  const tones: DuelTone[] = phrases[kind].map(([step, at, duration]) => ({
    ...look,
    at,
    duration,
    frequency: duelNoteFrequency(step, 2),
  }))
  if (kind !== 'win') return { tones, noises: [] }
  return {
    tones: [...tones, { ...drum, at: 0.36, duration: 0.3, peak: 0.3 }],
    noises: [{ at: 0.36, duration: 0.4, peak: 0.12, above: 6000 }],
  }
}
