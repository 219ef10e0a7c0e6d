import { expect, test } from 'vitest'
import { homeWidgetSchema, isInWidgetWindow } from './widgetRecords'

const when = { start: -1, end: -1, away_min: -1, away_max: -1, streak_min: -1, streak_max: -1 }
const row = (id: string, statuses: unknown, more = {}) => ({
  id,
  key: id,
  title: '',
  revision: 1,
  html: '',
  eyes: {},
  when: { ...when, statuses },
  link: 'focus',
  ...more,
})

test('designs that this version cannot show are left out, and the others stay', () => {
  const widgets = [
    row('known', ['focus', 'asleep']),
    row('later', ['asleep']),
    row('any', 'broken'),
    row('eyeless', ['done'], { eyes: 7 }),
    { id: 'torn' },
  ]
  const data = homeWidgetSchema.parse({ widgets, live: { enabled: true }, cheers: [{}], gift: null })
  expect(data.designs.map(design => [design.id, design.when.statuses])).toEqual([
    ['known', ['focus']],
    ['any', []],
    ['eyeless', ['done']],
  ])
  expect(data).toMatchObject({
    live: { enabled: false, cheer_enabled: false, cheer_minutes: 30, toast_minutes: 10 },
    cheers: [],
    gift: { amount: 0, claimed: true },
  })
  expect(homeWidgetSchema.safeParse({ widgets: null }).success).toBe(false)
})

test.each([
  [480, 600, 599, true],
  [480, 600, 600, false],
  [1320, 360, 1400, true],
  [1320, 360, 359, true],
  [1320, 360, 360, false],
  [480, 480, 0, true],
  [-1, 600, 700, true],
])('a window from %i to %i at %i', (start, end, minute, isOpen) => {
  expect(isInWidgetWindow({ start, end }, minute)).toBe(isOpen)
})
