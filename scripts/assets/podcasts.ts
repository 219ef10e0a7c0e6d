// Voices the podcasts into server/podcasts/files, from the scripts in the folder beside this file.
// It needs espeak-ng and ffmpeg: npx tsx scripts/assets/podcasts.ts [id…]
//
//     # id | title        an episode; its id is that of the lesson that it explains
//     1 text, 2 text      a line of the first or the second host
//     * text              a key point
//     ? text, = text      a question for the student, and its answer
//
// The voice guesses the short vowels, so the lines carry marks where it would guess wrong. The transcript leaves them out.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import type { Episode } from '../../server/podcasts/episodes'
import { loudness, opus, rate, raw, run, silence, speak, waveformOf } from './voice'

const scripts = path.join(import.meta.dirname, 'podcasts')
const folder = path.resolve(import.meta.dirname, '../../server/podcasts/files')
const catalogue = path.join(folder, 'episodes.json')
const music = path.resolve(import.meta.dirname, '../../server/media/files/panjere-baz.ogg')

const previewSeconds = 30
const barCount = 56
/** Between two lines, and before the first, which would otherwise lose its beginning on some phones. */
const pauseSeconds = 0.3

const hosts = {
  1: { speaker: 'host1', name: 'ترانه', voice: ['-v', 'fa+f3', '-p', '55', '-s', '160'] },
  2: { speaker: 'host2', name: 'نیما', voice: ['-v', 'fa+m3', '-p', '42', '-s', '165'] },
} as const

function write(samples: Buffer, name: string, ...more: string[]) {
  run('ffmpeg', ['-v', 'error', ...raw, '-i', 'pipe:0', '-af', loudness, ...more, ...opus, file(name)], samples)
}
const file = (name: string) => path.join(folder, `${name}.ogg`)

/** The music is quiet, and leaves with the last words. */
function writeWithMusic(samples: Buffer, name: string) {
  const seconds = samples.length / 2 / rate
  const mix = [
    `[0]${loudness}[voice]`,
    `[1]volume=0.16,afade=t=in:d=1.5,afade=t=out:st=${seconds - 2}:d=2[music]`,
    '[voice][music]amix=duration=first:normalize=0',
  ].join(';')
  const inputs = [...raw, '-i', 'pipe:0', '-stream_loop', '-1', '-i', music]
  run('ffmpeg', ['-v', 'error', ...inputs, '-filter_complex', mix, ...opus, file(name)], samples)
}

const marks = /[\u064c-\u0653]/g

function voice(script: string): Episode {
  const [head = '', ...rows] = script.trim().split('\n')
  const [id = '', title = ''] = head.replace('# ', '').split(' | ')
  const textsOf = (sign: string) => rows.filter(row => row.startsWith(`${sign} `)).map(row => row.slice(2))
  const lines: Episode['lines'] = []
  const sound = [silence(pauseSeconds)]
  let seconds = pauseSeconds
  for (const row of rows) {
    const host = hosts[row[0] as unknown as keyof typeof hosts]
    if (!host) continue
    const spoken = Buffer.concat([speak(row.slice(2), host.voice), silence(pauseSeconds)])
    const { speaker, name } = host
    lines.push({ speaker, name, text: row.slice(2).replace(marks, ''), start_ms: Math.round(seconds * 1000) })
    sound.push(spoken)
    seconds += spoken.length / 2 / rate
  }
  const samples = Buffer.concat(sound)
  const points = textsOf('*')
  write(samples, id)
  // An episode of a book comes with or without music, an official one with a piece to listen to before it is bought.
  if (points.length) writeWithMusic(samples, `${id}-music`)
  else write(samples, `${id}-preview`, '-t', String(previewSeconds))
  return {
    id,
    title: title.replace(marks, ''),
    duration_ms: Math.round(seconds * 1000),
    waveform: waveformOf(samples, barCount),
    lines,
    notes: { points, question: textsOf('?').join(), answer: textsOf('=').join() },
  }
}

const wanted = process.argv.slice(2)
const kept: Episode[] = wanted.length ? JSON.parse(readFileSync(catalogue, 'utf8')) : []
const episodes = readdirSync(scripts)
  .flatMap(name => readFileSync(path.join(scripts, name), 'utf8').trim().split('\n\n'))
  .map(script => {
    const id = script.slice(2, script.indexOf(' | '))
    return (
      (!wanted.length || wanted.includes(id) ? undefined : kept.find(episode => episode.id === id)) ?? voice(script)
    )
  })
writeFileSync(catalogue, `${JSON.stringify(episodes, null, 1)}\n`)
