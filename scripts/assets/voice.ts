import { spawnSync } from 'node:child_process'

// Turns texts into speech, as samples, and samples into sound files. It needs espeak-ng and ffmpeg.

export const rate = 22_050

export function run(program: string, options: string[], input?: Buffer) {
  const { status, stdout, stderr, error } = spawnSync(program, options, { input, maxBuffer: 1e9 })
  if (status !== 0) throw error ?? new Error(String(stderr))
  return stdout
}

export const raw = ['-f', 's16le', '-ar', String(rate), '-ac', '1']
export const silence = (seconds: number) => Buffer.alloc(2 * Math.round(seconds * rate))

/** One line as samples, without the silence that the voice puts around it. */
export function speak(text: string, voice: readonly string[]) {
  const spoken = run('espeak-ng', [...voice, '--stdout', text])
  const trim = 'silenceremove=start_periods=1:start_threshold=-50dB'
  const filter = `${trim},areverse,${trim},areverse`
  return run('ffmpeg', ['-v', 'error', '-i', 'pipe:0', '-af', filter, ...raw, 'pipe:1'], spoken)
}

export const opus = ['-c:a', 'libopus', '-b:a', '16k', '-application', 'voip', '-ar', '24000', '-y']
export const loudness = 'loudnorm=I=-18:TP=-2'

/** The loudness of equal parts of the sound, in percent of the loudest. */
export function waveformOf(samples: Buffer, barCount: number) {
  const length = Math.floor(samples.length / 2 / barCount)
  const levels = Array.from({ length: barCount }, (_, bar) => {
    let sum = 0
    for (let n = 0; n < length; n++) sum += samples.readInt16LE(2 * (bar * length + n)) ** 2
    return Math.sqrt(sum / length)
  })
  const loudest = Math.max(...levels)
  return levels.map(level => Math.round((100 * level) / loudest))
}
