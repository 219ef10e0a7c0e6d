/*
 * Builds the background sounds of places out of noise and many short tones. Steady sounds are
 * noise that is filtered and swelled, while drops, bubbles, bird songs and syllables are made one
 * at a time and placed at random moments, and the ring wraps what runs past its end. Several of
 * them then add the echoes of a room. The randomness comes from the chance that the caller passes
 * in, so an added or reordered draw changes everything drawn after it.
 */
import {
  type Chance,
  createFilter,
  filtered,
  type Loop,
  makeLoop,
  mix,
  noise,
  place,
  rate,
  room,
  scaled,
  swell,
} from './loop'

// Sounds of places. They fill a whole loop and have no beginning.

/** A tone that slides from one pitch to another, as drops and birds make it. */
function chirp(from: number, to: number, seconds: number, level: number) {
  const samples = new Float32Array(Math.round(seconds * rate))
  let turn = 0
  for (let n = 0; n < samples.length; n++) {
    const share = n / samples.length
    // The phase is summed step by step because the pitch moves. Multiplying the current pitch by
    // the time would overshoot: a slide from 1000 to 1300 Hz would end at 1600.
    turn += (2 * Math.PI * (from + (to - from) * share)) / rate
    // The power 0.6 puts the loudest point at about 31% of the length, so the tone rises faster
    // than it falls.
    samples[n] = level * Math.sin(Math.PI * share ** 0.6) ** 2 * Math.sin(turn)
  }
  return samples
}

/** A drop's short ring. */
function drop(hertz: number, seconds: number, level: number) {
  const samples = new Float32Array(Math.round(seconds * rate))
  for (let n = 0; n < samples.length; n++) {
    const t = n / rate
    const rise = Math.min(1, t / 0.0015)
    // The decay alone still leaves 0.4% at the end, so the last 2 ms are drawn down to 0 to avoid
    // a click.
    const fall = Math.exp((-5.5 * t) / seconds) * Math.min(1, (seconds - t) / 0.002)
    samples[n] = level * rise * fall * Math.sin(2 * Math.PI * hertz * t * (1 + 1.2 * t))
  }
  return samples
}

/** Rain on leaves and glass. `near` from 0 to 1 is how much single drops stand out. */
export function rain(seconds: number, near: number, chance: Chance): Loop {
  const veil = noise(seconds, chance)
  const fall = filtered(filtered(veil, 'low', 3200, 0.6), 'high', 320, 0.6)
  const gust = swell(seconds, 3)
  const slow = swell(seconds, 2, 0.3)
  // Both swells fit the loop a whole number of times, so the level, between 0.12 and 0.2, meets
  // itself at the seam.
  const loop = scaled(fall, t => 0.2 * (0.6 + 0.24 * gust(t) + 0.16 * slow(t)))
  mix(loop, filtered(noise(seconds, chance), 'low', 180, 0.7), 0.25)
  const drops = makeLoop(seconds)
  for (let count = seconds * 55; count > 0; count--) {
    // The cube makes small drops common: about half have a size below 0.125.
    const size = chance() ** 3
    place(
      drops,
      drop(900 + 2300 * chance() * (1 - 0.5 * size), 0.012 + 0.03 * size, 0.02 + 0.11 * size),
      chance() * seconds,
    )
  }
  // The filter returns a new loop, so the room below still gets the drops with their high tones.
  // With `near` at 0 only the noise is left.
  mix(loop, filtered(drops, 'low', 3800), near)
  return mix(loop, room(drops, 0.8, 0.5), near * 0.7)
}

/** Water over stones: countless bubbles above a soft rush. */
export function brook(seconds: number, chance: Chance): Loop {
  const bubbles = makeLoop(seconds)
  for (let count = seconds * 130; count > 0; count--) {
    const hertz = 260 + 1100 * chance() ** 1.8
    // 9 / hertz is nine periods of the starting pitch, so low bubbles last longer than high ones.
    const length = 0.02 + 9 / hertz + 0.03 * chance()
    place(
      bubbles,
      chirp(hertz, hertz * (1.15 + 0.5 * chance()), length, 0.05 + 0.12 * chance() ** 2),
      chance() * seconds,
    )
  }
  const rush = filtered(filtered(noise(seconds, chance), 'low', 1400, 0.6), 'high', 220)
  const flow = swell(seconds, 4, 0.2)
  return mix(
    scaled(filtered(bubbles, 'low', 2400), t => 0.8 + 0.3 * flow(t)),
    rush,
    0.09,
  )
}

/** Wind in the leaves, which comes and goes. */
export function wind(seconds: number, chance: Chance): Loop {
  const [long, short, slow] = [swell(seconds, 3), swell(seconds, 7, 0.4), swell(seconds, 2, 0.6)]
  // Stays between 0.25 and 0.9. It also moves the band of the air, from about 320 to 540 Hz, so
  // stronger wind sounds higher.
  const force = (t: number) => 0.25 + 0.45 * long(t) * (0.6 + 0.4 * short(t)) + 0.2 * slow(t)
  const air = filtered(noise(seconds, chance), 'band', t => 240 + 330 * force(t), 0.8)
  const leaves = filtered(filtered(noise(seconds, chance), 'band', 2300, 0.5), 'low', 4200)
  return mix(
    scaled(air, t => 0.75 * force(t)),
    scaled(leaves, t => 0.16 * force(t) ** 1.7),
  )
}

/** A few birds some way off, each with its own short song. */
export function birds(seconds: number, songs: number, chance: Chance): Loop {
  const loop = makeLoop(seconds)
  // Each song is drawn once and then repeated, so that a bird can be recognised when its turn
  // comes again.
  const voices = [2100, 2650, 3150].map(hertz => ({
    hertz,
    song: Array.from({ length: 3 + Math.floor(3 * chance()) }, () => ({
      from: 0.88 + 0.28 * chance(),
      to: 0.88 + 0.28 * chance(),
      length: 0.07 + 0.12 * chance(),
      rest: 0.05 + 0.12 * chance(),
    })),
  }))
  for (let count = 0; count < songs; count++) {
    const { hertz, song } = voices[count % voices.length]!
    const level = 0.03 + 0.04 * chance()
    // Each song starts in the first 70% of its own slot. With 13 songs in 72 seconds a slot is
    // about 5.5 seconds.
    let at = ((count + 0.7 * chance()) / songs) * seconds
    for (const { from, to, length, rest } of song) {
      place(loop, chirp(hertz * from, hertz * to, length, level), at)
      at += length + rest
    }
  }
  return mix(
    scaled(loop, () => 0.45),
    room(loop, 1.9, 0.45),
    1.3,
  )
}

/** Voices at other tables. They have the melody of speech, and no words. */
export function murmur(seconds: number, chance: Chance): Loop {
  const loop = makeLoop(seconds)
  for (let talker = 0; talker < 7; talker++) {
    const voice = 95 + 110 * chance()
    let at = seconds * chance()
    // A talker may start anywhere and run past the end of the ring. Stopping after 94% leaves a
    // gap before their own first words.
    const end = at + seconds * 0.94
    while (at < end) {
      const syllables = 4 + Math.floor(9 * chance())
      for (let count = 0; count < syllables && at < end; count++) {
        const length = 0.13 + 0.13 * chance()
        // The pitch falls through a phrase: a voice of 150 Hz goes from 168 to about 137 over
        // eight syllables, before the random part.
        const melody = voice * (1.12 - (0.24 * count) / syllables + 0.08 * chance())
        place(loop, syllable(melody, 330 + 380 * chance(), 900 + 900 * chance(), length), at, 0.5 + 0.5 * chance())
        at += length * (0.9 + 0.25 * chance())
      }
      at += 0.5 + 2.6 * chance()
    }
  }
  return mix(
    scaled(filtered(loop, 'low', 1500), () => 0.25),
    room(filtered(loop, 'low', 1900), 0.9, 0.55),
    0.9,
  )
}

/** A vowel: the buzz of a voice, coloured by two resonances. */
function syllable(hertz: number, first: number, second: number, seconds: number) {
  const [low, high] = [createFilter('band', first, 5), createFilter('band', second, 7)]
  const samples = new Float32Array(Math.round(seconds * rate))
  let turn = 0
  for (let n = 0; n < samples.length; n++) {
    const share = n / samples.length
    // Counts in periods and wraps at 1, which the next line turns into a sawtooth from 1 down to
    // -1.
    turn = (turn + (hertz * (1 + 0.05 * Math.sin(Math.PI * share))) / rate) % 1
    const buzz = 1 - 2 * turn
    samples[n] = Math.sin(Math.PI * share) ** 1.5 * (0.5 * low(buzz, n) + 0.2 * high(buzz, n))
  }
  return samples
}

/** The faint crackle of an old record. */
export function crackle(seconds: number, chance: Chance): Loop {
  const loop = makeLoop(seconds)
  for (let count = seconds * 7; count > 0; count--) {
    // The fourth power keeps most clicks faint and lets a few stand out.
    place(loop, drop(700 + 1500 * chance(), 0.004 + 0.004 * chance(), 0.006 + 0.02 * chance() ** 4), chance() * seconds)
  }
  return mix(loop, filtered(filtered(noise(seconds, chance), 'low', 2600), 'high', 500), 0.0022)
}
