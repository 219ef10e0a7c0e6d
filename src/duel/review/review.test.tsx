import { beforeEach, expect, test, vi } from 'vitest'
import { askWhyText } from './askWhyText'

beforeEach(() => {
  localStorage.clear()
  vi.resetModules()
})

const key = 'velmor.duel-reward.seen'
const openPage = () => import('./rewardLandings')

test('a prize lands once, also after the page was reloaded in between', async () => {
  let page = await openPage()
  expect(page.takeRewardLanding('a')).toBe(true)
  // React may ask twice before the prize has landed.
  expect(page.takeRewardLanding('a')).toBe(true)
  page.endRewardLanding('a')
  expect(page.takeRewardLanding('a')).toBe(false)
  vi.resetModules()
  page = await openPage()
  expect(page.takeRewardLanding('a')).toBe(false)

  for (let count = 0; count < 40; count++) page.takeRewardLanding(`b${count}`)
  expect(JSON.parse(localStorage.getItem(key)!)).toHaveLength(40)
  expect(localStorage.getItem(key)).not.toContain('"a"')
})

test('without a store that works, the prize stands still', async () => {
  localStorage.setItem(key, 'broken')
  expect((await openPage()).takeRewardLanding('a')).toBe(false)
})

test('the tutor hears of the student’s choice only where it was wrong', () => {
  const question = { prompt: 'کدام گاز؟', correct: 'اکسیژن' }
  expect(askWhyText({ ...question, mine: 'نیتروژن' })).toContain('؛ من «نیتروژن» رو زدم. چرا؟')
  expect(askWhyText({ ...question, mine: 'اکسیژن' })).not.toContain('رو زدم')
  expect(askWhyText({ prompt: 'کدام گاز؟', correct: '', mine: '' })).toMatch(
    /^تو دوئل این سؤال رو داشتم: «کدام گاز؟»\. چرا/,
  )
})
