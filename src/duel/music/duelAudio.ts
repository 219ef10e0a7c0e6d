import type { DuelNoise, DuelNotes, DuelTone } from './duelScore'

interface DuelAudio {
  context: AudioContext
  /** All music goes through it. */
  master: GainNode
  noise: AudioBuffer
}

/** The Web Audio ramps can't reach 0. */
const silence = 0.0001

let audio: DuelAudio | null = null

export const getDuelAudio = () => audio

/**
 * Opens the audio output, or wakes it. Browsers allow sound only after a tap, so the tap that starts a turn calls this.
 * Returns null where there is no output.
 */
export function ensureDuelAudio() {
  if (!audio) {
    audio = openAudio()
    if (audio) document.addEventListener('visibilitychange', followVisibility)
  }
  if (audio?.context.state === 'suspended' && !document.hidden) audio.context.resume().catch(() => {})
  return audio
}

function openAudio(): DuelAudio | null {
  try {
    const context = new AudioContext()
    const master = new GainNode(context, { gain: 0 })
    master.connect(context.destination)
    // A node without a source is not computed, and a fade that ends between two notes would stop half-way.
    const awake = new ConstantSourceNode(context, { offset: 0 })
    awake.connect(master)
    awake.start()
    const noise = context.createBuffer(1, Math.ceil(0.2 * context.sampleRate), context.sampleRate)
    const samples = noise.getChannelData(0)
    for (let index = 0; index < samples.length; index++) samples[index] = 2 * Math.random() - 1
    return { context, master, noise }
  } catch {
    return null
  }
}

/** While the page is hidden, the clock of the music stands still, and the music goes on from there. */
function followVisibility() {
  const change = document.hidden ? audio?.context.suspend() : audio?.context.resume()
  change?.catch(() => {})
}

export function closeDuelAudio() {
  document.removeEventListener('visibilitychange', followVisibility)
  audio?.context.close().catch(() => {})
  audio = null
}

export function fadeDuelAudio(volume: number, seconds: number) {
  if (!audio) return
  const { gain } = audio.master
  const now = audio.context.currentTime
  const current = Math.max(silence, gain.value)
  gain.cancelScheduledValues(now)
  gain.setValueAtTime(current, now)
  gain.exponentialRampToValueAtTime(Math.max(silence, volume), now + seconds)
}

/** Plays the notes from a time of the audio clock. */
export function playDuelNotes({ tones, noises }: DuelNotes, time: number) {
  for (const tone of tones) playDuelTone(time, tone)
  for (const noise of noises) playDuelNoise(time, noise)
}

function playDuelTone(time: number, { at = 0, frequency, duration, peak, wave = 'triangle', glide }: DuelTone) {
  if (!audio) return
  const { context, master } = audio
  const start = time + at
  const end = start + duration
  const source = new OscillatorNode(context, { type: wave, frequency })
  if (glide) {
    source.frequency.setValueAtTime(frequency, start)
    source.frequency.exponentialRampToValueAtTime(glide, end)
  }
  const volume = new GainNode(context, { gain: silence })
  volume.gain.setValueAtTime(silence, start)
  volume.gain.exponentialRampToValueAtTime(peak, start + 0.008)
  volume.gain.exponentialRampToValueAtTime(silence, end)
  source.connect(volume).connect(master)
  playBetween(source, volume, start, end)
}

function playDuelNoise(time: number, { at = 0, duration, peak, above }: DuelNoise) {
  if (!audio) return
  const { context, master, noise } = audio
  const start = time + at
  const end = start + duration
  const source = new AudioBufferSourceNode(context, { buffer: noise, loop: duration > noise.duration })
  const filter = new BiquadFilterNode(context, { type: 'highpass', frequency: above })
  const volume = new GainNode(context, { gain: silence })
  volume.gain.setValueAtTime(peak, start)
  volume.gain.exponentialRampToValueAtTime(silence, end)
  source.connect(filter).connect(volume).connect(master)
  playBetween(source, volume, start, end)
}

function playBetween(source: AudioScheduledSourceNode, volume: AudioNode, start: number, end: number) {
  source.start(start)
  source.stop(end + 0.02)
  source.onended = () => volume.disconnect()
}
