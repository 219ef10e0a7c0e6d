import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { catalog } from '../../server/library/catalog'
import { dayMs } from '../../src/core/time/durations'
import { type Bench, openWeakPage, slowDown, timeTap } from './measuring'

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

const mobile = '09120000012'
const title = 'گفتگوی بلند'

/** What an answer costs while it is being written, with its layout, when most of it is there. */
export async function measureTutor(bench: Bench) {
  return {
    'tutor: redraw of a growing answer': await meanRedraw(bench, mixed),
    'tutor: redraw of a growing list': await meanRedraw(bench, list),
    'tutor: a key in the composer beside a growing answer': await medianKey(bench),
    'tutor: a thread of 100 messages opens': await openLongThread(bench),
    'tutor: a question shows beside 30 long conversations': await askBesideLongThreads(bench),
  }
}

/** The tutor, on a slowed page, while it writes the last 900 characters of the answer. This takes some ten seconds. */
async function openGrowingAnswer({ context, control }: Bench, answer: string) {
  await beginQuietly(control, mobile, { zerivu: { book_id: catalog[0]!.id } })
  const page = await openWeakPage(context)
  // The text is then drawn as it arrives. Otherwise it would take a minute to become long.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await signInPage(page, control, mobile)
  await page.goto('/#/ai')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  const write = (delta: string) => ({ type: 'text-delta', id: 'text', delta })
  const end = answer.slice(-900).match(/.{1,3}/gs)!
  const chunks = [{ type: 'text-start', id: 'text' }, write(answer.slice(0, -900)), ...end.map(write)]
  await control.scriptAnswer({ chunks, pace: 33 })
  await page.getByRole('textbox', { name: 'سؤالت' }).fill(title)
  await page.getByRole('button', { name: 'فرستادن' }).click()
  await page.locator('[data-spark-text="writing"]').waitFor()
  return { page, session: await slowDown(page) }
}

/** Returns the work of the page's own thread for each piece of the text, from its arrival to its layout and painting. */
async function meanRedraw(bench: Bench, answer: string) {
  const { page, session } = await openGrowingAnswer(bench, answer)
  // Leaves out what other programs take from the processor.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const redraws = await page.locator('[data-spark-text="writing"]').evaluateHandle(text => {
    const seen = { count: 0 }
    new MutationObserver(() => seen.count++).observe(text, { subtree: true, childList: true, characterData: true })
    return seen
  })
  const countRedraws = () => redraws.evaluate(seen => seen.count)
  await page.waitForTimeout(1000)
  const [work, count] = [await workSoFar(), await countRedraws()]
  await page.waitForTimeout(5000)
  const mean = ((await workSoFar()) - work) / ((await countRedraws()) - count)
  await page.close()
  return mean
}

/** Returns the time from a key to the first frame with its letter. */
async function medianKey(bench: Bench) {
  const { page } = await openGrowingAnswer(bench, mixed)
  const field = page.getByRole('textbox', { name: 'سؤالت' })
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
async function openLongThread(bench: Bench) {
  const page = await openTutor(bench, [longThread('long', 100)])
  await page.getByRole('button', { name: 'گفتگوهای من' }).tap()
  const entry = page.getByRole('dialog', { name: 'گفتگوهای من' }).getByRole('button', { name: title }).first()
  await entry.waitFor()
  await page.waitForTimeout(3000)
  await slowDown(page)
  return timeTap(entry, '[data-message-id="long-99"]')
}

/** Returns the time from the tap that sends a question to the first frame with it. All conversations are saved meanwhile. */
async function askBesideLongThreads(bench: Bench) {
  const threads = Array.from({ length: 30 }, (_, index) => longThread(`long${index}`, 300))
  const page = await openTutor(bench, threads)
  await bench.control.scriptAnswer({ chunks: [] })
  await page.getByRole('textbox', { name: 'سؤالت' }).fill('انرژی یاخته از کجا می‌آید؟')
  await page.waitForTimeout(3000)
  await slowDown(page)
  return timeTap(page.getByRole('button', { name: 'فرستادن' }))
}

const longThread = (id: string, length: number) => ({
  id,
  title,
  updatedAt: Date.now() - dayMs,
  messages: Array.from({ length }, (_, index) => ({
    id: `${id}-${index}`,
    role: index % 2 ? 'assistant' : 'user',
    parts: [
      { type: 'text', text: index % 2 ? [sentence(index), formula(index), sentence(index)].join('\n\n') : title },
    ],
  })),
})

async function openTutor({ context, control }: Bench, threads: ReturnType<typeof longThread>[]) {
  await beginQuietly(control, mobile, { zerivu: { book_id: catalog[0]!.id } })
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await page.addInitScript(threads => {
    localStorage.setItem('study-ai-threads:v1', threads)
  }, JSON.stringify(threads))
  await page.goto('/')
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  await page.locator('[data-coach="nav.ai"]').first().tap()
  return page
}
