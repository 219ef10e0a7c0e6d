import { type Chance, createFilter, rate } from './loop'

// Each instrument gives one note as samples, which begin and end in silence.

const steps: Record<string, number> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 }

/** The frequency of a note such as Eb4 or F#3. */
export function pitch(name: string) {
  const [, letter = '', sign, octave] = /^([A-G])([#b]?)(\d)$/.exec(name) ?? []
  const semitones = steps[letter]! + (sign === '#' ? 1 : sign === 'b' ? -1 : 0) + 12 * (Number(octave) - 4) - 9
  return 440 * 2 ** (semitones / 12)
}

/** Calls `wave` for each moment, and lets the result rise and fall softly. Times are in seconds. */
function shape(seconds: number, attack: number, release: number, wave: (t: number) => number) {
  const samples = new Float32Array(Math.round(seconds * rate))
  for (let n = 0; n < samples.length; n++) {
    const t = n / rate
    const rise = t < attack ? Math.sin(((t / attack) * Math.PI) / 2) ** 2 : 1
    const left = seconds - t
    const fall = left < release ? Math.sin(((left / release) * Math.PI) / 2) ** 2 : 1
    samples[n] = rise * fall * wave(t)
  }
  return samples
}

interface Partial {
  hertz: number
  level: number
  /** Seconds until it has sunk to a third. */
  fade: number
}

const sumOf = (partials: Partial[]) => (t: number) => {
  let sum = 0
  for (const { hertz, level, fade } of partials) sum += level * Math.exp(-t / fade) * Math.sin(2 * Math.PI * hertz * t)
  return sum
}

/** A piano whose hammers are covered with felt. */
export function feltPiano(note: string, seconds: number, force: number) {
  const base = pitch(note)
  const ring = 2.6 * (261 / base) ** 0.45
  const partials: Partial[] = []
  for (let k = 1; k <= 9 && k * base < 5000; k++) {
    const hertz = k * base * Math.sqrt(1 + 0.0004 * k * k)
    const level = Math.exp(-(k - 1) * (0.88 - 0.5 * force)) * Math.abs(Math.sin((Math.PI * k) / 7.3)) * 2
    const fade = ring / (1 + 0.35 * (k - 1))
    // Two strings that are not quite in tune give the note its life.
    partials.push(
      { hertz, level: 0.62 * level, fade },
      { hertz: hertz * 1.0007, level: 0.38 * level, fade: fade * 1.6 },
    )
  }
  const tone = sumOf(partials)
  return shape(seconds, 0.007, Math.min(0.6, seconds / 2), t => 0.3 * force * tone(t))
}

/** An electric piano: a tine whose bell fades soon and leaves a round tone. */
export function electricPiano(note: string, seconds: number, force: number) {
  const turn = 2 * Math.PI * pitch(note)
  return shape(seconds, 0.006, Math.min(0.35, seconds / 2), t => {
    const bell = 0.05 * force * Math.exp(-t / 0.09) * Math.sin(turn * 7 * t)
    const body = Math.sin(turn * t + 1.7 * force * Math.exp(-t / 0.9) * Math.sin(turn * t))
    return 0.28 * force * (Math.exp(-t / 1.9) * body + bell)
  })
}

/** Voices that swell and sink, for long chords. */
export function pad(note: string, seconds: number, brightness: number, chance: Chance) {
  const base = pitch(note)
  const partials = [-0.0028, 0, 0.0031].flatMap(detune =>
    [1, 2, 3, 4, 5].map(k => ({
      turn: 2 * Math.PI * base * k * (1 + detune),
      level: brightness ** (k - 1) / k,
      start: 2 * Math.PI * chance(),
      sway: 0.05 + 0.1 * chance(),
    })),
  )
  const edge = Math.min(4, seconds * 0.42)
  return shape(seconds, edge, edge, t => {
    let sum = 0
    for (const { turn, level, start, sway } of partials)
      sum += level * (1 + 0.35 * Math.sin(2 * Math.PI * sway * t + start)) * Math.sin(turn * t + start)
    return 0.06 * sum
  })
}

export function bass(note: string, seconds: number, force: number) {
  const turn = 2 * Math.PI * pitch(note)
  return shape(seconds, 0.012, Math.min(0.12, seconds / 3), t => {
    const tone = Math.sin(turn * t) + 0.28 * Math.exp(-t / 0.35) * Math.sin(2 * turn * t)
    return 0.36 * force * Math.exp(-t / 1.3) * (tone + 0.1 * Math.exp(-t / 0.12) * Math.sin(3 * turn * t))
  })
}

/** A string of nylon, plucked: a short noise that goes round and loses its edge each time. */
export function guitar(note: string, seconds: number, force: number, chance: Chance) {
  const period = rate / pitch(note) - 0.5
  const length = Math.floor(period)
  const part = period - length
  const soften = createFilter('low', 1500 + 900 * force)
  const string = Float32Array.from({ length: length + 1 }, (_, n) => soften(chance() * 2 - 1, n))
  const mean = string.reduce((sum, sample) => sum + sample, 0) / string.length
  let place = 0
  let last = 0
  return shape(seconds, 0.003, Math.min(0.25, seconds / 3), () => {
    const next = (place + 1) % string.length
    const now = string[place]! * part + string[next]! * (1 - part) - mean * 0.5
    const kept = 0.997 * (0.5 * now + 0.5 * last)
    last = now
    string[place] = kept
    place = next
    return 1.1 * force * now
  })
}

/** A bell that is more felt than heard. */
export const bell = (note: string, seconds: number, force: number) => {
  const base = pitch(note)
  const tone = sumOf([
    { hertz: base, level: 1, fade: seconds / 3 },
    { hertz: base * 1.002, level: 0.5, fade: seconds / 3 },
    { hertz: base * 2.01, level: 0.2, fade: seconds / 6 },
    { hertz: base * 3.02, level: 0.07, fade: seconds / 12 },
  ])
  return shape(seconds, 0.02, seconds / 2, t => 0.16 * force * tone(t))
}

export const kick = (force: number) =>
  shape(0.34, 0.004, 0.12, t => {
    const turns = 47 * t + 0.028 * 62 * (1 - Math.exp(-t / 0.028))
    return 0.75 * force * Math.exp(-t / 0.13) * Math.sin(2 * Math.PI * turns)
  })

/** Noise of one colour that dies away: a brush, a shaker or a rim. */
export function hiss(hertz: number, seconds: number, attack: number, force: number, chance: Chance) {
  const colour = createFilter('band', hertz, 0.9)
  let n = 0
  return shape(
    seconds,
    attack,
    seconds * 0.6,
    t => force * Math.exp((-3 * t) / seconds) * colour(chance() * 2 - 1, n++),
  )
}
