import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import type { ChatRequestBody } from '@/zerivu/chat/session/requestBody'
import { catalog } from '../server/library/catalog'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 30_000 }
const physics = catalog.find(({ slug }) => slug === 'phys-11')!.id

beforeEach(() => beginQuietly(control, mobile, { zerivu: { book_id: physics }, economy: { free: 60, reserve: 0 } }))

/** Opens the tutor and asks a question whose page has a figure. */
async function askForFigure() {
  const page = await world.open('/#/ai', {
    mobile,
    hasTouch: true,
    // The answer is there at once, instead of being typed.
    reducedMotion: 'reduce',
    permissions: ['notifications'],
  })
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  await control.scriptAnswer({ pace: 0 })
  await ask(page)
  return page
}

async function ask(page: Page) {
  await page.getByRole('textbox', { name: 'سؤالت' }).fill('قانون کولن چیه؟')
  await page.getByRole('button', { name: 'فرستادن', exact: true }).last().click()
  await answers(page, 1)
}

const answers = (page: Page, count: number) =>
  expect.poll(() => page.getByRole('button', { name: 'کپی جواب' }).count(), patience).toBe(count)
const pictureOf = (page: Page) => page.getByRole('button', { name: /دیدن شکل در اندازهٔ بزرگ$/ })

/** The picture is there and not just its frame. */
const isDrawn = (page: Page) =>
  expect
    .poll(() =>
      pictureOf(page)
        .locator('img')
        .evaluateAll(pictures => pictures.map(picture => (picture as HTMLImageElement).naturalWidth > 0)),
    )
    .toEqual([true])

test('a figure is looked at closely, put away with Back, and asked about', async () => {
  const page = await askForFigure()
  const fingers = await fingersOn(page)
  const viewer = page.getByRole('dialog', { name: /^نیرو با دور شدن بارها/ })
  const stage = viewer.getByRole('group', { name: /^شکل؛/ })
  const wholeSize = viewer.getByRole('button', { name: 'اندازهٔ اصلی' })
  const middle = async () => {
    const { x, y, width, height } = (await stage.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }

  await pictureOf(page).click()
  await stage.getByText('برای بزرگ‌نمایی دو بار بزن').waitFor()
  await fingers.pinch(await middle(), 80, 200)
  const drawing = stage.getByRole('img')
  const width = async () => (await drawing.boundingBox())!.width
  await expect.poll(width).toBeGreaterThan(2 * page.viewportSize()!.width)
  await wholeSize.click()
  await expect.poll(width).toBeLessThan(page.viewportSize()!.width)

  await page.goBack()
  await viewer.waitFor({ state: 'detached' })
  expect(await page.getByRole('dialog', { name: 'dazo', exact: true }).isVisible()).toBe(true)

  await pictureOf(page).click()
  await stage.getByText('برای بزرگ‌نمایی دو بار بزن').waitFor()
  const start = await middle()
  await fingers.drag(start, { x: start.x, y: start.y + 160 })
  await viewer.waitFor({ state: 'detached' })

  await pictureOf(page).click()
  await viewer.getByRole('button', { name: 'ساده توضیح بده' }).click()
  await answers(page, 2)
  const asked = (await control.readLog({ path: '/api/v1/chat' })).map(({ body }) => body as ChatRequestBody)
  expect(asked.at(-1)!.context).toMatchObject({ figureId: 'phys-11-1-pdf:coulomb', figureMode: 'simple', page: 6 })
  // The tutor is still open, since the viewer's way back was over before the question was sent.
  expect(new URL(page.url()).hash).toBe('#/ai')
})

test('a figure whose address has expired is seen again', async () => {
  const page = await askForFigure()
  await isDrawn(page)
  await control.advanceClock(2 * 3600)
  // Otherwise the browser would still have the picture itself.
  await (await page.context().newCDPSession(page)).send('Network.clearBrowserCache')
  await page.reload()
  await waitForApp(page)
  await isDrawn(page)
  const renewals = (await control.readLog()).filter(
    ({ path, status }) => status === 200 && /figures\/[^/]+$/.test(path),
  )
  expect(renewals).toHaveLength(1)
})

test('on Android a gallery is leafed through, and Back leaves it where the student stopped in the viewer', async () => {
  const { shell, page } = await world.openPhone(mobile, { hasTouch: true, isMobile: true })
  page.setDefaultTimeout(patience.timeout)
  await page.goto('/#/ai')
  await waitForApp(page)
  const items = ['coulomb', 'charges', 'fieldLines', 'ohm'].map(name => ({
    id: `phys-11-1-pdf:${name}`,
    caption: name,
  }))
  const text = [{ type: 'text-start' }, { type: 'text-delta', delta: 'چهار شکل' }, { type: 'text-end' }]
  const parts = [{ type: 'data-figures', data: { items } }, ...text.map(chunk => ({ ...chunk, id: 'text' }))]
  await control.scriptAnswer({ chunks: [{ type: 'start', messageId: 'answer' }, ...parts, { type: 'finish' }] })
  await ask(page)

  const strip = page.getByRole('region', { name: /^شکل‌های این جواب، / })
  const shown = (position: string) =>
    page.getByText(`شکل ${position} از ۴`, { exact: true }).waitFor({ state: 'attached' })
  const { x, y, width, height } = (await strip.boundingBox())!
  const [left, right] = [0.2, 0.8].map(share => ({ x: x + share * width, y: y + height / 2 }))
  await (await fingersOn(page)).drag(left!, right!)
  await shown('۲')

  await strip.getByRole('button').nth(1).click()
  const viewer = page.getByRole('dialog', { name: 'charges' })
  await viewer.getByText('۲ / ۴').waitFor()
  // A tap on the text takes the focus from the buttons, and the keys go on working.
  await viewer.getByText('charges').click()
  await page.keyboard.press('ArrowLeft')
  await page.getByRole('dialog', { name: 'fieldLines' }).waitFor()
  await shell.send(page, 'App', 'backButton', { canGoBack: true })
  await page.getByRole('dialog', { name: 'fieldLines' }).waitFor({ state: 'detached' })
  expect(await page.getByRole('dialog', { name: 'dazo', exact: true }).isVisible()).toBe(true)
  await shown('۳')
})
