import { beforeEach, expect, test, vi } from 'vitest'
import type { HomeWidgetData, WidgetDesign } from '../data/widgetRecords'
import type { WidgetPlan } from './widgetPlan'
import type { WidgetStreak } from './widgetVars'

const widget = vi.hoisted(() => ({ heldKey: null as string | null, plans: [] as WidgetPlan[] }))
const render = vi.hoisted(() => vi.fn(async (html: string) => `png of ${html}`))
vi.mock('../homeWidget', () => ({
  getWidgetPlanKey: async () => widget.heldKey,
  setWidgetPlan: async (plan: WidgetPlan) => {
    widget.heldKey = plan.key
    widget.plans.push(plan)
  },
}))
vi.mock('@/core/time/idle', () => ({ runWhenIdle: (task: () => void) => task() }))
vi.mock('../template/renderWidgetPng', () => ({ renderWidgetPng: render }))
vi.mock('../template/measureWidgetSlots', () => ({ measureWidgetSlots: async () => [] }))

const { planContent } = await import('./planContent')
const { updateWidgetPlan } = await import('./updateWidgetPlan')

const design = (id: string, statuses: string[], more: Partial<WidgetDesign> = {}, when = {}): WidgetDesign => ({
  id,
  key: id,
  title: id,
  revision: 1,
  html: `<div class="w">${id} {{ streak }}</div>`,
  eyes: {},
  when: { statuses, start: -1, end: -1, away_min: -1, away_max: -1, streak_min: -1, streak_max: -1, ...when },
  link: 'focus',
  ...more,
})
const source = (designs: WidgetDesign[], live: Partial<HomeWidgetData['live']> = {}) => ({
  designs,
  live: { enabled: true, cheer_enabled: true, cheer_minutes: 30, toast_minutes: 10, ...live },
  cheers: [{ kind: 'fire', label: '', special: false, tier: null }],
})
const atRisk: WidgetStreak = { status: 'at_risk', run: 2, todayMinutes: 0, lost: 0, ahead: [] }
const onIce = { ...atRisk, ahead: [2, 3].map(away => ({ away, left: 4 - away })) }

beforeEach(() => {
  widget.heldKey = null
  widget.plans = []
  render.mockClear()
})

test.each<[string, WidgetDesign, WidgetStreak, string[]]>([
  ['after a lit day without ice', design('a', []), { ...atRisk, status: 'done' }, ['a:done', 'a:at_risk', 'a:lost']],
  [
    'each day on ice by itself, and a saved day once',
    design('a', []),
    { ...onIce, status: 'saved' },
    ['a:saved', 'a:at_risk', 'a:frozen:2', 'a:frozen:3', 'a:lost'],
  ],
  ['only days on ice that the design is for', design('a', ['frozen'], {}, { away_min: 3 }), onIce, ['a:frozen:3']],
  ['no streak below the least', design('a', ['at_risk'], {}, { streak_min: 3 }), atRisk, []],
  ['nothing for a live design', design('a', ['focus']), atRisk, []],
])('the streak pictures hold %s', (_, shown, streak, ids) => {
  expect(planContent(source([shown]), streak).candidates.map(({ id }) => id)).toEqual(ids)
})

test('the numbers are those of the day on which the picture shows', () => {
  const { candidates } = planContent(source([design('a', ['done', 'frozen', 'lost'])]), onIce)
  expect(candidates.map(({ vars }) => vars)).toEqual([
    { streak: 3, streak_lost: 0, today_minutes: 0, freezes_left: 0, frozen_days: 0 },
    { streak: 2, streak_lost: 0, today_minutes: 0, freezes_left: 2, frozen_days: 1 },
    { streak: 2, streak_lost: 0, today_minutes: 0, freezes_left: 1, frozen_days: 2 },
    { streak: 0, streak_lost: 2, today_minutes: 0, freezes_left: 0, frozen_days: 0 },
  ])
})

test('the live settings decide on the timer, the cheers and the toasts', () => {
  const timer = design('t', ['focus', 'cheer'], { html: '<div class="w"><i data-layer="toast"></i></div>' })
  const live = (settings: Partial<HomeWidgetData['live']>) =>
    planContent(source([timer], settings), atRisk).liveCandidates.map(({ id, toasts }) => [id, toasts.length])
  expect(live({})).toEqual([
    ['t:live:focus', 2],
    ['t:live:cheer:fire', 0],
    ['t:live:cheer:_', 0],
  ])
  expect(live({ toast_minutes: 0 })[0]).toEqual(['t:live:focus', 0])
  expect(live({ cheer_enabled: false })).toEqual([['t:live:focus', 0]])
  expect(live({ enabled: false })).toHaveLength(2)
})

const never = () => false

test('a plan that the widget holds is not drawn again, until something that it shows has changed', async () => {
  const board = source([design('a', [])])
  await updateWidgetPlan(board, atRisk, never)
  expect(widget.plans).toHaveLength(1)
  render.mockClear()

  await updateWidgetPlan(board, { ...atRisk, todayMinutes: 20 }, never)
  expect(render).not.toHaveBeenCalled()
  await updateWidgetPlan(board, { ...atRisk, run: 3 }, never)
  expect(widget.plans).toHaveLength(2)
})

test('a snowy design with eyes hands over its layers and frames', async () => {
  const path = (id: string) => `/api/v1/home-widget/assets/${id}?h=1a`
  const snowy = design('s', ['at_risk'], {
    html: `<div class="w"><i class="snow dot"></i><img src="${path('open')}"></div>`,
    eyes: { blink: { [path('open')]: path('shut') } },
  })
  await updateWidgetPlan(source([snowy]), atRisk, never)
  const entry = widget.plans[0]!.entries[0]!
  expect(entry.eyes.blink).toContain(path('shut'))
  expect(Object.keys(entry.snow)).toEqual(['near', 'far'])
  expect(entry.png).toContain('.snow { display: none')
})

test('a failure for lack of a network leaves an older plan in place, and a first plan is completed later', async () => {
  const board = source([design('a', []), design('b', [])])
  const failOnB = async (html: string) => {
    if (html.includes('b ')) throw new TypeError('a font weight did not load')
    return 'png'
  }
  render.mockImplementation(failOnB)
  widget.heldKey = 'older'
  await updateWidgetPlan(board, atRisk, never)
  expect(widget.plans).toEqual([])

  widget.heldKey = null
  await updateWidgetPlan(board, atRisk, never)
  expect(widget.heldKey).toMatch(/^6-\w+~retry$/)
  render.mockImplementation(async () => 'png')
  await updateWidgetPlan(board, atRisk, never)
  expect(widget.plans.at(-1)).toMatchObject({ key: expect.not.stringContaining('~') })
  expect(widget.plans.map(({ entries }) => entries.length)).toEqual([3, 6])
})

test('a run whose data has changed sends nothing, but leaves its pictures to the next one', async () => {
  let pictures = 0
  render.mockImplementation(async () => String(++pictures))
  await updateWidgetPlan(source([design('a', [])]), atRisk, () => pictures > 0)
  expect(pictures).toBe(1)
  expect(widget.plans).toEqual([])

  await updateWidgetPlan(source([design('a', [])]), atRisk, never)
  expect(widget.plans[0]!.entries.map(({ png }) => png)).toEqual(['1', '2', '3'])
})
