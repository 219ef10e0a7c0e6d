import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { LiveStatusName, StreakStatusName, WidgetDesign } from '@/widget/data/widgetRecords'
import { widgetArt } from './flameArt'

const hash = (text: string) => createHash('sha256').update(text).digest('hex').slice(0, 12)

const assetPath = (id: string) => `/api/v1/home-widget/assets/${id}?h=${hash(widgetArt.get(id)!)}`

interface Sketch {
  key: string
  title: string
  statuses: (StreakStatusName | LiveStatusName)[]
  link: string
  eyes?: boolean
}

const sketches: Sketch[] = [
  { key: 'streak', title: 'شعلهٔ روشن', statuses: ['done', 'back', 'saved'], link: 'home', eyes: true },
  { key: 'waiting', title: 'شعلهٔ منتظر', statuses: ['at_risk'], link: 'focus' },
  { key: 'ice', title: 'شعلهٔ یخ‌زده', statuses: ['frozen'], link: 'focus' },
  { key: 'ash', title: 'شعلهٔ خاموش', statuses: ['lost', 'new'], link: 'focus' },
  { key: 'timer', title: 'تایمر', statuses: ['focus', 'stopwatch', 'break', 'paused'], link: 'focus' },
  { key: 'cheer', title: 'تشویق', statuses: ['cheer'], link: 'room' },
]

const liveKeys = ['timer', 'cheer']

const readPart = (name: string) => readFileSync(path.join(import.meta.dirname, 'templates', `${name}.html`), 'utf8')

/** In a template, `asset:flame` stands for the address of that picture. */
const readTemplate = (key: string) =>
  (readPart('card') + readPart(key)).replace(/asset:([a-z-]+)/g, (_, id: string) => assetPath(id))

function finish({ key, title, statuses, link, eyes = false }: Sketch): WidgetDesign {
  const html = readTemplate(key)
  const frames = ['blink', 'left', 'right'].map(frame => [frame, { [assetPath('flame')]: assetPath(`flame-${frame}`) }])
  return {
    id: `flame-${key}`,
    key,
    title,
    revision: Number.parseInt(hash(html).slice(0, 7), 16),
    html,
    eyes: eyes ? Object.fromEntries(frames) : {},
    when: { statuses, start: -1, end: -1, away_min: -1, away_max: -1, streak_min: -1, streak_max: -1 },
    link,
  }
}

let designs: WidgetDesign[] | undefined

/** Older shells can't show the designs for the running timer and for cheers. */
export function widgetDesigns(live: boolean) {
  designs ??= sketches.map(finish)
  return live ? designs : designs.filter(({ key }) => !liveKeys.includes(key))
}
