// Synthesises the app's sounds into public/sounds: node scripts/assets/sounds.mjs
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { createMp3Encoder } from 'wasm-media-encoders'

const rate = 44_100
const folder = path.resolve(import.meta.dirname, '../../public/sounds')

// A voice is what is struck: its partials as [multiple of the pitch, loudness, share of the note's length],
// and the seconds until it sounds in full.
const voices = {
  glass: {
    attack: 0.004,
    partials: [
      [1, 1, 1],
      [2, 0.22, 0.6],
      [3.01, 0.1, 0.35],
      [5.4, 0.04, 0.12],
    ],
  },
  bowl: {
    attack: 0.012,
    partials: [
      [0.5, 0.3, 1],
      [1, 1, 0.9],
      [1.004, 0.25, 0.9],
      [2.01, 0.35, 0.6],
      [2.98, 0.2, 0.4],
      [4.16, 0.07, 0.2],
    ],
  },
  breath: {
    attack: 0.09,
    partials: [
      [1, 1, 1],
      [1.003, 0.25, 1],
      [2, 0.12, 0.7],
      [3, 0.04, 0.4],
    ],
  },
  wood: {
    attack: 0.003,
    partials: [
      [1, 1, 1],
      [2, 0.1, 0.5],
      [3.93, 0.2, 0.22],
      [9.2, 0.04, 0.06],
    ],
  },
  pip: {
    attack: 0.005,
    partials: [
      [1, 1, 1],
      [3, 0.16, 1],
      [5, 0.05, 1],
    ],
    flat: true,
  },
}

const pitches = { D: 2, E: 4, 'F#': 6, G: 7, A: 9, B: 11 }
/** Returns the frequency in Hz of a note such as A4. */
function pitch(name) {
  const semitones = pitches[name.slice(0, -1)] + 12 * (Number(name.at(-1)) - 4) - 9
  return 440 * 2 ** (semitones / 12)
}

// Notes are [seconds from the start, pitch, seconds until it has died away, loudness]. All stand in D major, so that
// the app sounds like one instrument. `peak` is the loudest sample of the whole.
const sounds = {
  chime: {
    voice: 'glass',
    peak: 0.7,
    room: 0.2,
    notes: [
      [0, 'D5', 1.6, 0.8],
      [0.16, 'A5', 1.6, 0.8],
      [0.32, 'D6', 1.8, 0.9],
      [0.56, 'F#6', 2, 0.6],
    ],
  },
  bell: {
    voice: 'bowl',
    peak: 0.7,
    room: 0.25,
    notes: [
      [0, 'D5', 2.6, 1],
      [1.1, 'D5', 2.4, 0.75],
    ],
  },
  soft: {
    voice: 'breath',
    peak: 0.6,
    room: 0.3,
    notes: [
      [0, 'A4', 1.5, 0.8],
      [0.45, 'D5', 1.5, 0.8],
      [0.9, 'F#5', 2.1, 0.9],
    ],
  },
  digital: {
    voice: 'pip',
    peak: 0.4,
    room: 0.04,
    notes: [
      [0, 'D6', 0.09, 1],
      [0.14, 'D6', 0.09, 1],
      [0.28, 'A6', 0.14, 0.8],
      [0.9, 'D6', 0.09, 1],
      [1.04, 'D6', 0.09, 1],
      [1.18, 'A6', 0.14, 0.8],
    ],
  },
  'cue-start': {
    voice: 'wood',
    peak: 0.45,
    room: 0.1,
    notes: [
      [0, 'D5', 0.3, 0.8],
      [0.1, 'A5', 0.45, 1],
    ],
  },
  'cue-pause': {
    voice: 'wood',
    peak: 0.45,
    room: 0.1,
    notes: [
      [0, 'A5', 0.3, 0.8],
      [0.1, 'D5', 0.45, 1],
    ],
  },
  'quiz-correct': {
    voice: 'glass',
    peak: 0.55,
    room: 0.12,
    notes: [
      [0, 'F#5', 0.4, 0.7],
      [0.08, 'A5', 0.45, 0.8],
      [0.16, 'D6', 0.9, 1],
    ],
  },
  'quiz-partial': {
    voice: 'glass',
    peak: 0.45,
    room: 0.1,
    notes: [
      [0, 'E5', 0.4, 0.9],
      [0.13, 'F#5', 0.6, 1],
    ],
  },
  'quiz-wrong': {
    voice: 'wood',
    peak: 0.5,
    room: 0.08,
    notes: [
      [0, 'B4', 0.35, 0.9],
      [0.13, 'G4', 0.5, 1],
    ],
  },
}

function strike(samples, { attack, partials, flat }, [at, name, length, loudness]) {
  const start = Math.round(at * rate)
  for (let n = 0; n < length * rate; n++) {
    const t = n / rate
    const rise = t < attack ? Math.sin(((t / attack) * Math.PI) / 2) ** 2 : 1
    const fall = Math.min(1, (length - t) / (flat ? 0.02 : length * 0.4))
    let sum = 0
    for (const [multiple, level, share] of partials) {
      const decay = flat ? 1 : Math.exp((-5 * t) / (length * share))
      sum += level * decay * Math.sin(2 * Math.PI * pitch(name) * multiple * t)
    }
    samples[start + n] += loudness * rise * fall * sum
  }
}

/** Echoes that grow denser and duller, as of a small room. */
function addRoom(samples, share) {
  const wet = new Float32Array(samples.length)
  for (const [delaySeconds, feedback] of [
    [0.0297, 0.72],
    [0.0371, 0.7],
    [0.0411, 0.68],
    [0.0437, 0.66],
  ]) {
    const offset = Math.round(delaySeconds * rate)
    const line = new Float32Array(samples.length)
    let dull = 0
    for (let n = offset; n < line.length; n++) {
      dull += 0.45 * (line[n - offset] - dull)
      line[n] = samples[n - offset] + feedback * dull
      wet[n] += line[n] / 4
    }
  }
  for (let n = 0; n < samples.length; n++) samples[n] += share * wet[n]
}

function render({ voice, notes, room, peak }) {
  const end = Math.max(...notes.map(([at, , length]) => at + length)) + room
  const samples = new Float32Array(Math.ceil(end * rate))
  for (const note of notes) strike(samples, voices[voice], note)
  addRoom(samples, room)

  const loudest = samples.reduce((max, sample) => Math.max(max, Math.abs(sample)), 0)
  const fade = 0.05 * rate
  return samples.map((sample, n) => (sample * peak * Math.min(1, (samples.length - 1 - n) / fade)) / loudest)
}

const encoder = await createMp3Encoder()
mkdirSync(folder, { recursive: true })
for (const [name, sound] of Object.entries(sounds)) {
  encoder.configure({ sampleRate: rate, channels: 1, bitrate: 64 })
  const body = Buffer.from(encoder.encode([render(sound)]))
  const rest = Buffer.from(encoder.finalize())
  writeFileSync(path.join(folder, `${name}.mp3`), Buffer.concat([body, rest]))
}
