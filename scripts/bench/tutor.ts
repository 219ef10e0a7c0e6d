import type { Page } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { catalog } from '../../server/library/catalog'
import { type Bench, openWeakPage, slowDown } from './measuring'

const sentence = (number: number) =>
  `گلوکز در یاختهٔ ${number} با **اکسیژن** ترکیب می‌شود و انرژی آزاد شده در مولکولی به نام ATP ذخیره می‌ماند، تا یاخته ` +
  `بتواند در زمان کار از آن استفاده کند. اندازهٔ آن $E_{${number}} = m_{${number}} c^{2}$ است و در آزمایش‌های ساده هم به‌خوبی دیده می‌شود.`
const formula = (number: number) => `$$\\Delta E_{${number}} = \\frac{q_{${number}} - w}{t^{2}} + \\sqrt{x}$$`

/** Some 6,000 characters with 30 formulas. */
const mixed = Array.from({ length: 24 }, (_, index) => {
  const parts = [sentence(index)]
  if (index % 4 === 0) parts.unshift(`### گام ${index}`)
  if (index % 4 === 2) parts.push(formula(index))
  return parts.join('\n\n')
}).join('\n\n')
const list = Array.from({ length: 30 }, (_, index) => `${index + 1}. ${sentence(index).slice(0, -30)}`).join('\n')

/** One redraw of an answer that is being written, with its layout, when most of it is there. */
export async function measureTutor({ context, control }: Bench) {
  const page = await openWeakPage(context)
  await page.goto('/dev/answer')
  await page.waitForFunction(() => 'drawAnswer' in window)
  await slowDown(page)
  return {
    'tutor: redraw of a growing answer': await medianRedraw(page, mixed),
    'tutor: redraw of a growing list': await medianRedraw(page, list),
    'tutor: a key in the composer beside a growing answer': await medianKey({ context, control }),
    'tutor: a thread of 100 messages opens': await openLongThread({ context, control }),
  }
}

const medianRedraw = (page: Page, answer: string) =>
  page.evaluate(async answer => {
    const { drawAnswer } = window as unknown as { drawAnswer: (text: string) => void }
    const redraws = 300
    const step = 3
    drawAnswer(answer.slice(0, -redraws * step))
    const times: number[] = []
    for (let left = redraws; left > 0; left--) {
      await new Promise(requestAnimationFrame)
      const start = performance.now()
      drawAnswer(answer.slice(0, -left * step))
      document.body.getBoundingClientRect()
      times.push(performance.now() - start)
    }
    return times.sort((one, other) => one - other)[redraws / 2]!
  }, answer)

const mobile = '09120000012'
const title = 'گفتگوی بلند'

/** Returns the time from a key to the first frame with its letter, while the end of a long answer is being written. */
async function medianKey({ context, control }: Pick<Bench, 'context' | 'control'>) {
  await beginQuietly(control, mobile, { zerivu: { book_id: catalog[0]!.id } })
  const page = await openWeakPage(context)
  // The text is then drawn as it arrives. Otherwise it would take a minute to become long.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await signInPage(page, control, mobile)
  await page.goto('/#/ai')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  const write = (delta: string) => ({ type: 'text-delta', id: 'text', delta })
  const end = mixed.slice(-900).match(/.{1,3}/gs)!
  const chunks = [{ type: 'text-start', id: 'text' }, write(mixed.slice(0, -900)), ...end.map(write)]
  await control.scriptAnswer({ chunks, pace: 33 })
  const field = page.getByRole('textbox', { name: 'سؤالت' })
  await field.fill(title)
  await page.getByRole('button', { name: 'فرستادن' }).click()
  await page.locator('[data-spark-text="writing"]').waitFor()
  await slowDown(page)
  const median = await field.evaluate(async (element: HTMLTextAreaElement) => {
    element.focus()
    const times: number[] = []
    while (times.length < 40) {
      await new Promise(resolve => setTimeout(resolve, 70 + Math.random() * 40))
      const start = performance.now()
      document.execCommand('insertText', false, 'آ')
      await new Promise(requestAnimationFrame)
      await new Promise(resolve => setTimeout(resolve))
      times.push(performance.now() - start)
    }
    return times.sort((one, other) => one - other)[times.length / 2]!
  })
  await page.close()
  return median
}

/** Returns the time from the tap in the list of conversations to the first frame with the end of the conversation. */
async function openLongThread({ context, control }: Pick<Bench, 'context' | 'control'>) {
  const messages = Array.from({ length: 100 }, (_, index) => ({
    id: `long-${index}`,
    role: index % 2 ? 'assistant' : 'user',
    parts: [
      { type: 'text', text: index % 2 ? [sentence(index), formula(index), sentence(index)].join('\n\n') : title },
    ],
  }))
  await beginQuietly(control, mobile, { zerivu: { book_id: catalog[0]!.id } })
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  const thread = { id: 'long', title, updatedAt: Date.now() - 86_400_000, messages }
  await page.addInitScript(threads => localStorage.setItem('study-ai-threads:v1', threads), JSON.stringify([thread]))
  await page.goto('/')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  await page.locator('[data-coach="nav.ai"]').first().tap()
  await page.getByRole('button', { name: 'گفتگوهای من' }).tap()
  const entry = page.getByRole('dialog', { name: 'گفتگوهای من' }).getByRole('button', { name: title }).first()
  await entry.waitFor()
  await page.waitForTimeout(3000)
  await slowDown(page)
  return entry.evaluate(async (button: HTMLElement) => {
    const start = performance.now()
    button.click()
    do await new Promise(requestAnimationFrame)
    while (!document.querySelector('[data-message-id="long-99"]'))
    await new Promise(painted => setTimeout(painted))
    return performance.now() - start
  })
}
