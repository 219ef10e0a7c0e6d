import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { type BrowserContext, type BrowserContextOptions, chromium, type Page } from 'playwright-core'
import { afterAll, afterEach } from 'vitest'
import { findChromium } from '../../scripts/prepare.mjs'
import { startServer } from '../../server/startServer'
import { installShell, type Shell } from '../android/shell'
import { type Control, createControl } from './control'
import { dist } from './dist'
import { signInPage } from './signInPage'
import { signInPhone } from './signInPhone'

export const phone = { width: 390, height: 844 }
export const desktop = { width: 1280, height: 800 }

const reports = path.resolve(import.meta.dirname, '../../build/reports')

export interface World {
  origin: string
  control: Control
  /** A context of its own, as a browser that was never here. */
  newContext(options?: BrowserContextOptions): Promise<BrowserContext>
  /** The app in a new context; with a mobile number, that student is signed in. */
  open(address?: string, options?: BrowserContextOptions & { mobile?: string }): Promise<Page>
  /** Gives the page's browser a session. It leaves the app, which has to be opened after it. */
  signIn(page: Page, mobile: string): Promise<void>
  /** Signs the Android app in whose shell this is. */
  signInPhone(shell: Shell, mobile: string): Promise<void>
  /** An Android phone on which the student is signed in. Its page is still empty. */
  openPhone(mobile: string, options?: BrowserContextOptions): Promise<{ shell: Shell; page: Page }>
  /** The app and its API are gone until `startServer`, which finds the state as it was. */
  stopServer(): Promise<void>
  startServer(): Promise<void>
}

interface WorldOptions {
  /** For the browser. */
  args?: string[]
  ignoreDefaultArgs?: string[]
  staticDir?: string
  /**
   * For all pages that aren't opened with another choice. Most students see the movements, and so should the tests. Only
   * those that would mostly wait for the tutor to write its answers take `reduce`, with which an answer is there at once.
   */
  reducedMotion?: BrowserContextOptions['reducedMotion']
}

/**
 * The built app with its API on a port of its own, and a browser. Called once at the top of a test file; contexts close
 * after each test, the rest after the last. A test that failed leaves pictures of its pages in build/reports.
 */
export async function openWorld({
  args,
  ignoreDefaultArgs,
  staticDir = dist,
  reducedMotion,
}: WorldOptions = {}): Promise<World> {
  const folder = mkdtempSync(path.join(tmpdir(), 'velmor-'))
  const start = (port: number) =>
    startServer({ port, staticDir, dataFile: path.join(folder, 'state.json'), control: true })
  const [first, browser] = await Promise.all([
    start(0),
    chromium.launch({
      executablePath: process.env.CHROMIUM ?? findChromium() ?? undefined,
      args,
      ignoreDefaultArgs,
    }),
  ])
  let server: typeof first | null = first
  const origin = `http://app.localhost:${first.port}`
  const contexts = new Set<BrowserContext>()

  const newContext = async (options: BrowserContextOptions = {}) => {
    const context = await browser.newContext({
      baseURL: origin,
      locale: 'fa-IR',
      timezoneId: 'Asia/Tehran',
      viewport: phone,
      // A new worker first stores the whole app, and all else waits for that. A test that needs one allows it.
      serviceWorkers: 'block',
      reducedMotion,
      ...options,
    })
    context.setDefaultTimeout(20_000)
    // Most students have a weak phone. A strong one shows more movement, which the processor would have to draw here.
    await context.addInitScript(() => Object.defineProperty(navigator, 'hardwareConcurrency', { value: 4 }))
    await context.addInitScript(readNotificationPermission)
    // A closing sheet still takes the taps, and a gliding tab can't be hit. Playwright would then scroll the page sideways,
    // which turns the tabs.
    const moving = '[data-slot="drawer-overlay"][data-closed], [data-gliding]'
    context.on('page', page => void page.addLocatorHandler(page.locator(moving).first(), async () => {}))
    contexts.add(context)
    return context
  }

  afterEach(async ({ task }) => {
    if (task.result?.state === 'fail') await takePictures(contexts, task.name)
    await Promise.all([...contexts].map(context => context.close()))
    contexts.clear()
  })
  afterAll(async () => {
    await browser.close()
    await server?.close()
    rmSync(folder, { recursive: true, force: true })
  })

  const control = createControl(first.port)
  const signIn = (page: Page, mobile: string) => signInPage(page, control, mobile)
  const signInShell = (shell: Shell, mobile: string) => signInPhone(shell, origin, control, mobile)

  return {
    origin,
    control,
    newContext,
    signIn,
    signInPhone: signInShell,
    openPhone: async (mobile, options) => {
      const context = await newContext(options)
      const shell = await installShell(context)
      await signInShell(shell, mobile)
      return { shell, page: await context.newPage() }
    },
    open: async (address = '/', { mobile, ...options } = {}) => {
      const context = await newContext(options)
      const page = await context.newPage()
      if (mobile) await signIn(page, mobile)
      await page.goto(address)
      return page
    },
    stopServer: async () => {
      await server?.close()
      server = null
    },
    startServer: async () => {
      server ??= await start(first.port)
    },
  }
}

/** The headless shell calls notifications refused, also where they are granted and where a student would be asked. */
function readNotificationPermission() {
  if (window.Notification?.permission !== 'denied') return
  let permission: NotificationPermission = 'default'
  Object.defineProperty(Notification, 'permission', { get: () => permission })
  navigator.permissions.query({ name: 'notifications' }).then(({ state }) => {
    if (state === 'granted') permission = state
  })
}

/** The splash has gone and the page can be used. */
export const waitForApp = (page: Page) => page.locator('.study-splash').waitFor({ state: 'detached' })

/**
 * The service worker has stored the whole app, the PDF engine included, so that it opens without a network. The context
 * must have been made with `serviceWorkers: 'allow'`.
 */
export const waitForWorker = (page: Page) =>
  page.waitForFunction(() => navigator.serviceWorker.controller?.state === 'activated', null, { timeout: 90_000 })

async function takePictures(contexts: Set<BrowserContext>, test: string) {
  mkdirSync(reports, { recursive: true })
  const pages = [...contexts].flatMap(context => context.pages())
  const name = test.replace(/[^\p{L}\p{N}]+/gu, '-').slice(0, 80)
  await Promise.allSettled(
    pages.map((page, index) =>
      page.screenshot({ path: path.join(reports, `${name}-${index + 1}.png`), timeout: 5000 }),
    ),
  )
}
