import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { streakFlame } from './streakFlame'
import { TodayStudyCard } from './TodayStudyCard'
import type { TodayStudyFigures } from './useTodayStudyFigures'

const cardText = (study: Partial<TodayStudyFigures>) => {
  const flame = streakFlame({ load: 'ready', status: 'done', days: 3 })
  const { container } = render(<TodayStudyCard study={{ state: 'ready', minutes: 0, goal: null, flame, ...study }} />)
  return container.querySelector('footer')?.textContent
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
  expect(cardText(study)).toBe(text)
})
