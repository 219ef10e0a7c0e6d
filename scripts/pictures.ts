// Takes the README's pictures from the running app.
import { mkdirSync } from 'node:fs'
import path from 'node:path'
import { chromium } from 'playwright-core'
import { beginQuietly } from '../e2e/support/beginQuietly'
import { createControl } from '../e2e/support/control'
import { signInPage } from '../e2e/support/signInPage'
import { triedMobile } from '../server/auth/students'
import { startServer } from '../server/startServer'
import { bin, ensureChromium, root, run } from './prepare.mjs'

const views = [
  // The day's challenge is written when the student first comes.
  { name: 'home', address: '/#/home', theme: 'dark', shown: 'button:has-text("چالش امروز"):has-text("شروع")' },
  {
    name: 'reader',
    address: '/#/book/bio-11/read?p=7',
    theme: 'light',
    shown: '[data-page="7"] canvas:not([width="0"])',
  },
  {
    name: 'tutor',
    address: '/#/book/bio-11/ai',
    theme: 'dark',
    question: 'سیناپس چیست؟',
    shown: 'button[aria-label="کپی جواب"]',
  },
  { name: 'room', address: '/#/study/crowd', theme: 'light' },
]

const dist = path.join(root, 'build/pictures')
const folder = path.join(root, 'docs')
mkdirSync(folder, { recursive: true })
run(bin('vite'), ['build', '--outDir', dist, '--emptyOutDir', '--logLevel', 'error'])
const server = await startServer({ port: 0, staticDir: dist, dataFile: null, control: true })
const browser = await chromium.launch({ executablePath: ensureChromium() })
const control = createControl(server.port)
await beginQuietly(control, triedMobile)

for (const { name, address, theme, question, shown } of views) {
  const context = await browser.newContext({
    baseURL: `http://app.localhost:${server.port}`,
    locale: 'fa-IR',
    timezoneId: 'Asia/Tehran',
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    permissions: ['notifications'],
    reducedMotion: 'reduce',
  })
  await context.addInitScript(
    dark => localStorage.setItem('study-theme', JSON.stringify({ state: { dark }, version: 0 })),
    theme === 'dark',
  )
  const page = await context.newPage()
  await signInPage(page, control, triedMobile)
  await page.goto(address)
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  if (question) {
    await page.getByRole('textbox', { name: 'سؤالت' }).fill(question)
    await page.getByRole('button', { name: 'فرستادن', exact: true }).last().click()
  }
  if (shown) await page.locator(shown).first().waitFor({ timeout: 60_000 })
  // Art and pictures arrive a moment later.
  await page.waitForTimeout(4000)
  await page.screenshot({ path: path.join(folder, `${name}.jpg`), type: 'jpeg', quality: 82 })
  await context.close()
}
await browser.close()
await server.close()
