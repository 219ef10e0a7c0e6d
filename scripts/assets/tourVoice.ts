// Voices the tour of the profile into server/guide/voice: npx tsx scripts/assets/tourVoice.ts
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { builtInTours } from '../../src/guides/builtInTours'
import type { TourStepAudio } from '../../src/guides/guideRecords'
import { loudness, opus, rate, raw, run, silence, speak, waveformOf } from './voice'

const folder = path.resolve(import.meta.dirname, '../../server/guide/voice')
const voice = ['-v', 'fa+f3', '-p', '55', '-s', '160']
const barCount = 40
/** Some phones swallow the beginning of a sound. */
const leadSeconds = 0.2

const { steps } = builtInTours.find(({ id }) => id === 'profile')!
const recordings: Record<string, Omit<TourStepAudio, 'src'>> = {}
mkdirSync(folder, { recursive: true })
for (const { id, body } of steps) {
  const samples = Buffer.concat([silence(leadSeconds), speak(body, voice)])
  const file = path.join(folder, `${id}.ogg`)
  run('ffmpeg', ['-v', 'error', ...raw, '-i', 'pipe:0', '-af', loudness, ...opus, file], samples)
  recordings[id] = { ms: Math.round((1000 * samples.length) / 2 / rate), bars: waveformOf(samples, barCount) }
}
writeFileSync(path.join(folder, 'recordings.json'), `${JSON.stringify(recordings)}\n`)
