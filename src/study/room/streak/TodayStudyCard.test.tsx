import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useStudyStore } from '../../data/store/studyStore'
import { streakFlame } from './streakFlame'
import { TodayStudyCard } from './TodayStudyCard'
import type { TodayStudyFigures } from './useTodayStudyFigures'

const showCard = (study: Partial<TodayStudyFigures>) => {
  const flame = streakFlame({ load: 'ready', status: 'done', days: 3 })
  return render(<TodayStudyCard study={{ state: 'ready', minutes: 0, goal: null, flame, ...study }} />).container
}
const plan = (minutes: number) => ({ minutes, source: 'plan' }) as const

test.each([
  [{ minutes: 75, goal: plan(60) }, 'هدفت رو زدیبرنامهٔ امروز۱ ساعت'],
  [{ minutes: 20, goal: { minutes: 90, source: 'usual' } as const }, '۱:۱۰ ساعتتا هدفهدف۱:۳۰ ساعت'],
  [{ goal: plan(45) }, 'هدف۴۵ دقیقه'],
  [{}, 'اولین دور امروز؟'],
  [{ minutes: 10 }, ''],
  [{ state: 'device' as const, minutes: 10, goal: plan(60) }, 'فقط همین دستگاه'],
])('the way to the goal: %o', (study, text) => {
  expect(showCard(study).querySelector('footer')?.textContent).toBe(text)
})

test.each([
  ['idle', 'focus', 'هنوز شروع نکردی'],
  ['running', 'focus', 'الان داری می‌خونی'],
  ['paused', 'focus', 'مکث کردی'],
  ['running', 'short', 'هنوز شروع نکردی'],
] as const)('before the first minutes count, the timer tells whether she has begun: %s, %s', (status, phase, text) => {
  useStudyStore.setState(({ timer }) => ({ timer: { ...timer, status, phase } }))
  expect(showCard({}).textContent).toContain(text)
})
