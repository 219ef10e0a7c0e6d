import type { Page } from 'playwright-core'
import { findSampleBook } from '../../server/library/sampleBooks'
import { questionsOf } from '../../server/questions/questionBank'
import { readFirst } from './readFirst'

/** The questions with a choice of the biology book, each with its right option. */
const rightAnswers = questionsOf(findSampleBook('bio-11')!).flatMap(({ prompt, ...question }) => {
  if (question.type === 'mcq') return [[prompt, question.payload.options[question.correctAnswer.index]!] as const]
  return question.type === 'true_false' ? [[prompt, question.correctAnswer.value ? 'درست' : 'غلط'] as const] : []
})

/** Returns the right option of the question that stands in the text. */
export const rightAnswerIn = (text: string) => rightAnswers.find(([prompt]) => text.includes(prompt))![1]

export const questionTimer = (page: Page) => page.getByRole('timer').getByText('ثانیه')

export async function answerDuel(page: Page, isRight: boolean) {
  await questionTimer(page).waitFor()
  const card = page
    .locator('[tabindex="-1"]')
    .filter({ has: questionTimer(page) })
    .last()
  const right = rightAnswerIn(await card.innerText())
  await readFirst(page)
  const options = card.getByRole('button').and(page.locator(':not([aria-pressed])'))
  await options
    .filter(isRight ? { hasText: right } : { hasNotText: right })
    .first()
    .tap()
}

/** Answers the questions of a turn. Returns how many there were. */
export async function playTurn(page: Page, isRight: boolean) {
  const onward = page.getByRole('button', { name: /^(سؤال بعدی|تموم شد؛ نوبت حریف|ببین کی برد)$/ })
  for (let count = 1; ; count++) {
    await answerDuel(page, isRight)
    const label = await onward.innerText()
    await readFirst(page)
    await onward.tap()
    if (label !== 'سؤال بعدی') return count
  }
}
