import { createRandom } from '../../../server/core/random'
import { packetSamples } from './opusFile'

// A track is a ring: whatever sounds past its end goes on at its beginning, so that it repeats without a seam. The
// filters below run over the ring twice and keep the second round, in which they remember the end of the first.

export const rate = 48_000

export type Loop = Float32Array

/** Returns a number from 0 to 1, and always the same row of them for a seed. */
export function createChance(seed: string) {
  const random = createRandom(seed)
  return () => random(0, 1_000_000) / 1_000_000
}
export type Chance = ReturnType<typeof createChance>

/** Its length is a whole number of the packets that it is coded in, so that they can be repeated. */
export const makeLoop = (seconds: number): Loop =>
  new Float32Array(packetSamples * Math.round((seconds * rate) / packetSamples))

/** Adds a sound to the loop. `at` is in seconds and may lie outside the loop. */
export function place(loop: Loop, sound: Float32Array, at: number, gain = 1) {
  const { length } = loop
  let to = ((Math.round(at * rate) % length) + length) % length
  for (const sample of sound) {
    loop[to]! += gain * sample
    if (++to === length) to = 0
  }
}

export function mix(loop: Loop, other: Loop, gain = 1) {
  for (let n = 0; n < loop.length; n++) loop[n]! += gain * other[n]!
  return loop
}

export const scaled = (loop: Loop, gain: (seconds: number) => number) =>
  loop.map((sample, n) => sample * gain(n / rate))

export function noise(seconds: number, chance: Chance) {
  const samples = makeLoop(seconds)
  for (let n = 0; n < samples.length; n++) samples[n] = chance() * 2 - 1
  return samples
}

/** A slow wave from 0 to 1 that fits the loop a whole number of times. */
export const swell =
  (loopSeconds: number, times: number, phase = 0) =>
  (seconds: number) =>
    0.5 - 0.5 * Math.cos(2 * Math.PI * ((times * seconds) / loopSeconds + phase))

/** Runs a filter round the ring. */
export function around(loop: Loop, filter: (sample: number, n: number) => number): Loop {
  const result = new Float32Array(loop.length)
  for (let round = 0; round < 2; round++) for (let n = 0; n < loop.length; n++) result[n] = filter(loop[n]!, n)
  return result
}

type Shape = 'low' | 'high' | 'band'

/** A filter of the second order. Its frequency may change with the time. */
export function createFilter(
  shape: Shape,
  frequency: number | ((seconds: number) => number),
  sharpness = Math.SQRT1_2,
) {
  let [x1, x2, y1, y2] = [0, 0, 0, 0]
  let [b0, b1, b2, a1, a2] = [0, 0, 0, 0, 0]
  const moves = typeof frequency === 'function'
  const tune = (hertz: number) => {
    const turn = (2 * Math.PI * hertz) / rate
    const alpha = Math.sin(turn) / (2 * sharpness)
    const cos = Math.cos(turn)
    const [p0, p1, p2] = {
      low: [(1 - cos) / 2, 1 - cos, (1 - cos) / 2],
      high: [(1 + cos) / 2, -1 - cos, (1 + cos) / 2],
      band: [alpha, 0, -alpha],
    }[shape] as [number, number, number]
    ;[b0, b1, b2, a1, a2] = [p0, p1, p2, -2 * cos, 1 - alpha].map(value => value / (1 + alpha)) as [
      number,
      number,
      number,
      number,
      number,
    ]
  }
  if (!moves) tune(frequency)
  return (x: number, n: number) => {
    if (moves && n % 64 === 0) tune(frequency(n / rate))
    const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2
    x2 = x1
    x1 = x
    y2 = y1
    y1 = y
    return y
  }
}

export const filtered = (loop: Loop, ...filter: Parameters<typeof createFilter>) =>
  around(loop, createFilter(...filter))

const roomDelays = [1_423, 1_777, 2_137, 2_557, 2_953, 3_407, 3_931, 4_423]

/** The echoes of a room, without the sound itself. `seconds` is how long they last, `dull` from 0 to 1 how soft they are. */
export function room(loop: Loop, seconds: number, dull: number): Loop {
  const lines = roomDelays.map(length => ({
    samples: new Float32Array(length),
    place: 0,
    feedback: 10 ** ((-3 * length) / rate / seconds),
    last: 0,
  }))
  const heads = new Float32Array(lines.length)
  // What comes in is smeared first, or a sharp note would be heard eight times.
  const smears = [347, 521, 743].map(length => ({ samples: new Float32Array(length), place: 0 }))
  return around(loop, sample => {
    let input = sample
    for (const smear of smears) {
      const late = smear.samples[smear.place]!
      const into = input + 0.6 * late
      smear.samples[smear.place] = into
      smear.place = (smear.place + 1) % smear.samples.length
      input = late - 0.6 * into
    }
    let sum = 0
    for (const [index, line] of lines.entries()) {
      line.last += (1 - dull) * (line.samples[line.place]! - line.last)
      heads[index] = line.last * line.feedback
      sum += heads[index]!
    }
    let wet = 0
    for (const [index, line] of lines.entries()) {
      // Each line feeds all others, so that the echoes grow dense.
      line.samples[line.place] = input + heads[index]! - (2 / lines.length) * sum
      line.place = (line.place + 1) % line.samples.length
      wet += index % 2 ? heads[index]! : -heads[index]!
    }
    return wet / 3
  })
}

/** Lets the pitch drift a little, as of an old tape. `depth` is in seconds. */
export function drifting(loop: Loop, depth: number, times: number): Loop {
  const { length } = loop
  const result = new Float32Array(length)
  for (let n = 0; n < length; n++) {
    const turn = (2 * Math.PI * n) / length
    const delay = depth * rate * (1 + 0.7 * Math.sin(times * turn) + 0.3 * Math.sin(Math.round(times * 6.7) * turn))
    const from = n - delay + length
    const whole = Math.floor(from)
    const part = from - whole
    result[n] = loop[whole % length]! * (1 - part) + loop[(whole + 1) % length]! * part
  }
  return result
}
