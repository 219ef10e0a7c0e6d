import { expect, test } from 'vitest'
import { parseCounselPlan } from './counselPlan'
import { parseCounselWidgets } from './counselWidgets'

const onlyItem = (fields: object) =>
  parseCounselPlan({ days: [{ date: '2026-01-03', items: [{ title: ' زیست ', ...fields }] }] })?.days[0]?.items[0]

test.each([
  [{}, { title: 'زیست', minutes: 25, start: null, bookId: null, replaces: [], examLinks: [], pageFrom: null }],
  [{ minutes: 37.6 }, { minutes: 38 }],
  [{ minutes: 600 }, { minutes: 480 }],
  [{ minutes: 0 }, { minutes: 25 }],
  [{ minutes: '45' }, { minutes: 45 }],
  [
    { pageFrom: 12.4, pageTo: 15 },
    { pageFrom: 12, pageTo: 15 },
  ],
  [{ pageFrom: 12 }, { pageFrom: null, pageTo: null }],
  [
    { pageFrom: 12, pageTo: 10 },
    { pageFrom: null, pageTo: null },
  ],
  [{ start: '7:30' }, { start: null }],
  [
    { start: '07:30', bookId: '4' },
    { start: '07:30', bookId: null },
  ],
  [{ replaces: [{ id: 'a', title: 'شیمی' }, { id: 'b' }] }, { replaces: [{ id: 'a', title: 'شیمی', date: '' }] }],
])('a plan item of %j is read as %j', (fields, item) => {
  expect(onlyItem(fields)).toMatchObject(item)
})

test('a plan keeps its usable days and phases, and is none without them', () => {
  const phase = { title: 'مرور', from: '2026-02-01', to: '2026-02-20', focus: ['زیست', ' '] }
  const day = { date: '2026-01-03', items: [{ title: 'زیست' }, { title: ' ' }, null] }
  expect(
    parseCounselPlan({
      days: [day, { date: '3 دی', items: day.items }, { ...day, date: '2026-99-99' }, 7],
      basis: ['حافظه', ''],
    }),
  ).toMatchObject({
    title: 'برنامهٔ پیشنهادی',
    days: [{ date: '2026-01-03', items: [{ title: 'زیست' }] }],
    added: false,
    basis: ['حافظه'],
  })
  expect(parseCounselPlan({ phases: [phase, { ...phase, focus: [] }], added: true })).toEqual({
    title: 'برنامهٔ پیشنهادی',
    days: [],
    added: true,
    phases: [{ ...phase, focus: ['زیست'] }],
  })
  for (const useless of [
    null,
    'x',
    {},
    { days: 'x', phases: [phase] },
    { days: [{ date: '2026-01-03', items: [] }] },
  ]) {
    expect(parseCounselPlan(useless)).toBeNull()
  }
})

test('widgets that can be drawn are kept', () => {
  const question = { id: 'q', question: 'چرا؟', options: [{ id: 'a', label: 'وقت کم بود' }] }
  const items = [
    { type: 'music', mood: 'metal', why: ' آرومت می‌کنه ' },
    { type: 'app', target: 'planner', why: ' ', day: 3 },
    { type: 'app', target: 'shop' },
    {
      type: 'report-check',
      subjects: [{ name: 'شیمی', percent: 20, wrong: 'x' }, {}],
      questions: [question, { id: 'r' }],
    },
    { type: 'report-check', subjects: [], questions: [question] },
    { type: 'intake', questions: [] },
    { type: 'intake', questions: [{ ...question, dimension: 'goal.focus' }], sent: 'yes' },
    'x',
  ]
  expect(parseCounselWidgets({ items })).toMatchObject([
    { type: 'music', mood: 'lofi', why: 'آرومت می‌کنه' },
    { type: 'app', target: 'planner' },
    {
      type: 'report-check',
      exam: '',
      subjects: [{ name: 'شیمی', percent: 20 }],
      questions: [{ id: 'q' }],
      sent: false,
    },
    { type: 'intake', questions: [{ dimension: 'goal.focus' }], sent: false },
  ])
  expect(parseCounselWidgets({ items: 'x' })).toEqual([])
})
