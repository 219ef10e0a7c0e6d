// Composes the focus music into server/media/files. It needs ffmpeg: npx tsx scripts/assets/focusMusic.ts [name…]
import { spawnSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import path from 'node:path'
import { filtered, type Loop, mix, rate } from './focusMusic/loop'
import { sampled, tracks } from './focusMusic/tracks'

const folder = path.resolve(import.meta.dirname, '../../server/media/files')
/** In LUFS. All tracks are as loud, so that the student sets the volume once. */
const wantedLoudness = -21
const sampleSeconds = 20

/** The input is raw samples from the standard input. */
function ffmpeg(samples: Loop, ...output: string[]) {
  const input = ['-hide_banner', '-f', 'f32le', '-ar', String(rate), '-ac', '1', '-i', 'pipe:0']
  const run = spawnSync('ffmpeg', [...input, ...output], { input: Buffer.from(samples.buffer), maxBuffer: 1e9 })
  if (run.status !== 0) throw new Error(String(run.stderr))
  return String(run.stderr)
}

function loudness(loop: Loop) {
  const report = ffmpeg(loop, '-af', 'ebur128', '-f', 'null', '-')
  const summary = report.slice(report.lastIndexOf('Summary'))
  return Number(/I:\s+(-?[\d.]+) LUFS/.exec(summary)?.[1])
}

/** Takes away what small speakers only rattle with, and the highest tones, which tire the ear and cost bits. */
function clean(loop: Loop) {
  const low = filtered(loop, 'high', 48)
  // A little less below the voice keeps long listening light.
  const lean = mix(low, filtered(low, 'low', 190), -0.35)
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
 * Ogg keeps the exact number of samples; WebM would lose some at the seam. Without "lowdelay" the encoder switches
 * between two ways of coding noise, and rain changes its colour in the middle.
 */
const write = (loop: Loop, name: string) =>
  ffmpeg(
    loop,
    ...['-c:a', 'libopus', '-b:a', '32k', '-vbr', 'constrained', '-application', 'lowdelay', '-cutoff', '12000'],
    ...['-y', path.join(folder, `${name}.ogg`)],
  )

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
  write(loop, name)
  if (sampled.includes(name)) write(sampleOf(loop), `${name}-sample`)
}
