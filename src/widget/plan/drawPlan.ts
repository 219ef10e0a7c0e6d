import { runWhenIdle } from '@/core/time/idle'
import type { WidgetDesign } from '../data/widgetRecords'
import { applyCheerLook, fillWidgetNumbers, type WidgetVars } from '../template/fillTemplate'
import { measureWidgetSlots } from '../template/measureWidgetSlots'
import { renderWidgetPng } from '../template/renderWidgetPng'
import { replaceWidgetAssets } from '../template/widgetAssets'
import type { WidgetSlot } from '../template/widgetSlot'
import type { PlanContent } from './planContent'
import type { WidgetCandidate, WidgetLiveCandidate } from './widgetCandidates'
import type { WidgetPlanEntry } from './widgetPlan'

/**
 * On a cheap phone each picture holds the page up for a moment, so it waits until the student isn't scrolling or typing.
 * It doesn't wait long, because the app may be closed again before the plan is complete.
 */
const pause = () => new Promise<void>(resolve => runWhenIdle(resolve, { quietMs: 300, maxWaitMs: 2000 }))

const eyeFrames = ['blink', 'left', 'right'] as const

const hide = (selector: string) => `<style>${selector} { visibility: hidden !important }</style>`
const remove = (selector: string) => `<style>${selector} { display: none !important }</style>`

const noLiveParts = hide('[data-slot]') + remove('[data-layer]')
const onlyToast = hide('.w > :not([data-layer="toast"]), [data-slot]')
const noSnow = remove('.snow')
const onlySnow = {
  near: hide('.w > :not(.snow), .w > .snow.dot'),
  far: hide('.w > :not(.snow), .w > .snow:not(.dot)'),
}

const isSnowy = ({ html }: WidgetDesign) => /\bclass\s*=\s*["']?snow(?![\w-])/.test(html)

interface DrawnPlan {
  entries: WidgetPlanEntry[]
  /** Some pictures are missing. */
  failed: boolean
  /** At least one of them is missing for lack of a network. */
  lacksNetwork: boolean
}

/** Draws the plan's pictures one after another. Returns null if it was stopped. */
export async function drawPlan(content: PlanContent, isStopped: () => boolean): Promise<DrawnPlan | null> {
  const drawer = createDrawer(isStopped)
  const entries: WidgetPlanEntry[] = []
  for (const candidate of content.liveCandidates) {
    if (isStopped()) return null
    entries.push(...(await drawLiveEntry(candidate, content.current, drawer)))
  }
  for (const candidate of content.candidates) {
    if (isStopped()) return null
    entries.push(...(await drawStreakEntry(candidate, drawer)))
  }
  if (isStopped()) return null
  if (!drawer.result.failed) pictures.clear()
  return { entries, ...drawer.result }
}

/**
 * The pictures by their templates. Designs repeat themselves: the timer's four statuses, for example, share their toasts.
 * A run that was stopped, or that missed one, leaves them to the next: a cheap phone needs most of a minute for all.
 */
const pictures = new Map<string, string>()

type Drawer = ReturnType<typeof createDrawer>

function createDrawer(isStopped: () => boolean) {
  const result = { failed: false, lacksNetwork: false }
  const measures = new Map<string, WidgetSlot[]>()

  async function attempt<Drawn>(key: string, known: Map<string, Drawn>, draw: () => Promise<Drawn>) {
    try {
      const drawn = known.get(key) ?? (await draw())
      known.set(key, drawn)
      return drawn
    } catch (error) {
      result.failed = true
      if (error instanceof TypeError) result.lacksNetwork = true
      return null
    }
  }

  const draw = (html: string, vars: WidgetVars) => {
    const filled = fillWidgetNumbers(html, vars)
    return attempt(filled, pictures, async () => {
      await pause()
      return renderWidgetPng(html, vars)
    })
  }

  return {
    result,
    draw,
    /** Draws the further pictures of an entry. Those that fail are left out. */
    async drawAll(templates: [name: string, html: string][], vars: WidgetVars) {
      const drawn: [string, string][] = []
      for (const [name, html] of templates) {
        if (isStopped()) break
        const png = await draw(html, vars)
        if (png) drawn.push([name, png])
      }
      return Object.fromEntries(drawn)
    },
    measure: (key: string, html: string) => attempt(key, measures, () => measureWidgetSlots(html)),
  }
}

async function drawLiveEntry(
  { id, design, status, look, toasts }: WidgetLiveCandidate,
  current: WidgetVars,
  { draw, drawAll, measure }: Drawer,
): Promise<WidgetPlanEntry[]> {
  const template = applyCheerLook(design.html, look)
  const png = await draw(template + noLiveParts, current)
  const slots = png && (await measure(`${design.id}:${look?.cls ?? ''}`, fillWidgetNumbers(template, current)))
  if (!slots) return []
  const toast = await drawAll(
    toasts.map(each => [each.kind, applyCheerLook(design.html, each) + onlyToast]),
    current,
  )
  return [
    {
      id,
      statuses: [status],
      ...conditionsOf(design),
      png,
      eyes: {},
      snow: {},
      slots,
      cheer: look?.kind ?? null,
      toast,
    },
  ]
}

async function drawStreakEntry(
  { id, design, status, vars, away }: WidgetCandidate,
  { draw, drawAll }: Drawer,
): Promise<WidgetPlanEntry[]> {
  const snowy = isSnowy(design)
  const template = design.html + (snowy ? noSnow : '')
  const png = await draw(template, vars)
  if (!png) return []
  const eyes = await drawAll(
    eyeFrames.flatMap(frame => {
      const assets = design.eyes[frame]
      return assets ? [[frame, replaceWidgetAssets(template, path => assets[path] ?? path)]] : []
    }),
    vars,
  )
  const layers = snowy ? Object.entries(onlySnow) : []
  const snow = await drawAll(
    layers.map(([name, style]) => [name, design.html + style]),
    vars,
  )
  const conditions = conditionsOf(design)
  if (away !== undefined) Object.assign(conditions, { awayMin: away, awayMax: away })
  return [{ id, statuses: [status], ...conditions, png, eyes, snow }]
}

const conditionsOf = ({ title, link, when }: WidgetDesign) => ({
  from: when.start,
  to: when.end,
  awayMin: when.away_min,
  awayMax: when.away_max,
  streakMin: when.streak_min,
  streakMax: when.streak_max,
  label: title,
  link,
})
