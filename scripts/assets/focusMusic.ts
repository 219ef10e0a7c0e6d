// Composes the focus music into server/media/files. It needs ffmpeg: npx tsx scripts/assets/focusMusic.ts [name…]
import { spawnSync } from 'node:child_process'
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { filtered, type Loop, mix, rate } from './focusMusic/loop'
import { packetSamples, readPackets, writePackets } from './focusMusic/opusFile'
import { sampled, tracks } from './focusMusic/tracks'

const folder = path.resolve(import.meta.dirname, '../../server/media/files')
/** In LUFS. All tracks are as loud, so that the student sets the volume once. */
const wantedLoudness = -26
/** The speaker of a phone hardly plays what is below. Were it measured too, music with a bass would seem too soft. */
const phoneSpeaker = 'highpass=f=500'
const sampleSeconds = 20

/** The input is raw samples from the standard input. */
function ffmpeg(samples: Loop, ...output: string[]) {
  const input = ['-hide_banner', '-f', 'f32le', '-ar', String(rate), '-ac', '1', '-i', 'pipe:0']
  const run = spawnSync('ffmpeg', [...input, ...output], { input: Buffer.from(samples.buffer), maxBuffer: 1e9 })
  if (run.status !== 0) throw new Error(String(run.stderr))
  return run
}

function loudness(loop: Loop) {
  const report = String(ffmpeg(loop, '-af', `${phoneSpeaker},ebur128`, '-f', 'null', '-').stderr)
  const summary = report.slice(report.lastIndexOf('Summary'))
  return Number(/I:\s+(-?[\d.]+) LUFS/.exec(summary)?.[1])
}

/** Takes away what small speakers only rattle with, and the highest tones, which tire the ear and cost bits. */
function clean(loop: Loop) {
  const low = filtered(loop, 'high', 48)
  // Less below the voice keeps long listening light, and the tracks as loud as each other in headphones too.
  const lean = mix(low, filtered(low, 'low', 300), -0.64)
  return filtered(filtered(lean, 'low', 9000), 'low', 9000)
}

/** Brings the loop to a loudness. A few peaks that stand out are rounded off. */
function atLoudness(loop: Loop, wanted: number): Loop {
  const gain = 10 ** ((wanted - loudness(loop)) / 20)
  const knee = 0.5
  return loop.map(sample => {
    const level = Math.abs(sample * gain)
    if (level <= knee) return sample * gain
    return Math.sign(sample) * (knee + (0.8 - knee) * Math.tanh((level - knee) / (0.8 - knee)))
  })
}

/** Turns the ring so that it begins where it is quietest, on a sample near 0. A player that stops there makes no click. */
function beginQuietly(loop: Loop): Loop {
  const window = Math.round(0.03 * rate)
  let sum = 0
  for (let n = 0; n < window; n++) sum += loop[n]! ** 2
  let [least, start] = [sum, 0]
  for (let n = 1; n < loop.length; n++) {
    sum += loop[(n + window - 1) % loop.length]! ** 2 - loop[n - 1]! ** 2
    if (sum < least) [least, start] = [sum, n]
  }
  let middle = start + Math.round(window / 2)
  while (loop[middle % loop.length]! * loop[(middle + 1) % loop.length]! > 0) middle++
  const turned = new Float32Array(loop.length)
  for (let n = 0; n < loop.length; n++) turned[n] = loop[(middle + 1 + n) % loop.length]!
  return turned
}

/**
 * Returns the packets of an Ogg file. Without "lowdelay" the encoder switches between two ways of coding noise, and rain
 * changes its colour in the middle.
 */
function encode(samples: Loop) {
  const quality = ['-b:a', '32k', '-vbr', 'constrained', '-application', 'lowdelay', '-cutoff', '12000']
  return readPackets(ffmpeg(samples, '-c:a', 'libopus', ...quality, '-f', 'ogg', 'pipe:1').stdout)
}

/** A decoder needs some of what comes before its first sound. */
const leadInPackets = 10

/**
 * Codes the ring with a second of its end before it, so that its first packet continues its last and the server can
 * repeat it. The header tells the player to skip what leads in.
 */
function encodeRing(loop: Loop) {
  const samples = new Float32Array(rate + loop.length)
  samples.set(loop.subarray(-rate))
  samples.set(loop, rate)
  const [header, tags, ...sound] = encode(samples)
  const skipAt = 10
  header!.writeUInt16LE(header!.readUInt16LE(skipAt) + leadInPackets * packetSamples, skipAt)
  const start = rate / packetSamples
  const packets = sound.slice(start - leadInPackets, start + loop.length / packetSamples)
  return writePackets([header!, tags!, ...packets], leadInPackets)
}

const write = (name: string, file: Buffer) => writeFileSync(path.join(folder, `${name}.ogg`), file)

/** The sample comes and goes softly. */
const sampleOf = (loop: Loop) =>
  loop.slice(0, sampleSeconds * rate).map((sample, n) => {
    const t = n / rate
    return sample * Math.min(1, t / 0.5, (sampleSeconds - t) / 2)
  })

mkdirSync(folder, { recursive: true })
const wanted = process.argv.slice(2)
for (const [name, compose] of Object.entries(tracks)) {
  if (wanted.length && !wanted.includes(name)) continue
  const loop = beginQuietly(atLoudness(clean(compose(name)), wantedLoudness))
  write(name, encodeRing(loop))
  if (sampled.includes(name)) write(`${name}-sample`, writePackets(encode(sampleOf(loop))))
}
