import type { Page, Request } from 'playwright-core'
import { screenAt } from './addresses'
import { findControls, findMiddle, readNames, waitUntilStill } from './controls'

/** A screen or a sheet, with its address and the controls that have to be tapped there to reach it. */
interface Place {
  name: string
  address: string
  steps: string[]
}

const firstWord = (text: string) => text.split(' ')[0]

/**
 * Plans a walk that taps everything once: first what the addresses show, then the sheets that have opened, and so on until
 * `end`. Several pages can share it, each with a server of its own, so that they don't get into each other's way.
 */
export function planWalk(addresses: readonly string[], end: number) {
  /** What has failed, with the ways there. */
  const faults = new Map<string, Set<string>>()
  const tapped = new Set<string>()
  const alike = new Map<string, number>()
  const known = new Set<string>()
  const toOpen = [...addresses]
  const toVisit: Place[] = []
  const isOver = () => Date.now() > end

  function plan(place: Place) {
    if (known.has(place.name)) return
    known.add(place.name)
    toVisit.push(place)
  }

  /** Returns false for what was tapped already. Of many that are alike, such as students in a list, three are enough. */
  function take(place: string, control: string) {
    const kind = `${firstWord(place)}: ${firstWord(control)}`
    const count = alike.get(kind) ?? 0
    if (tapped.has(`${place}: ${control}`) || count === 3) return false
    tapped.add(`${place}: ${control}`)
    alike.set(kind, count + 1)
    return true
  }

  /** `load` opens an address by a page load, for a student who is signed in. */
  async function walk(page: Page, load: (address: string) => Promise<unknown>) {
    let way = ''
    let taps = 0

    function report(fault: string) {
      const text = fault.split('\n').slice(0, 5).join('\n')
      faults.set(text, (faults.get(text) ?? new Set()).add(way))
    }
    page.on('pageerror', error => report(`Uncaught ${error.stack ?? error}`))
    // `reportFault` begins its lines like this.
    page.on('console', message => message.text().startsWith('[App]') && report(message.text()))

    const fetching = new Set<Request>()
    page.on('request', request => request.url().includes('/api/') || fetching.add(request))
    page.on('requestfinished', request => fetching.delete(request))
    page.on('requestfailed', request => fetching.delete(request))

    /** Waits until the screen is there. One that says that it has failed is reported, and left by a page load. */
    async function settle() {
      const limit = Date.now() + 3000
      // A link may have loaded another page.
      do await waitUntilStill(page).catch(() => page.waitForLoadState())
      while (fetching.size > 0 && Date.now() < limit)
      const [failure] = await page.locator('[role=alert] :is(h1, h2)').allInnerTexts()
      if (!failure) return
      report(failure)
      await load(page.url())
    }

    async function look() {
      const shown = await findControls(page)
      const { sheet, controls } = await readNames(shown)
      const { pathname, hash } = new URL(page.url())
      const address = pathname + hash
      return { shown, controls, address, isSheet: sheet !== null, name: sheet ?? screenAt(address) }
    }

    async function tap({ shown, controls }: Awaited<ReturnType<typeof look>>, control: string) {
      const middle = await findMiddle(shown, controls.indexOf(control))
      if (!middle) return
      await page.touchscreen.tap(middle.x, middle.y)
      // Many a form goes on only with something in its fields.
      await page.keyboard.insertText('سارا')
      await settle()
    }

    /** Follows a link to the address, which also closes the sheets. Returns false if it leads elsewhere. */
    async function open(address: string) {
      way = address
      const isInApp = await page.evaluate(address => {
        if (!document.getElementById('device-screen')) return false
        history.pushState(null, '', address)
        return dispatchEvent(new PopStateEvent('popstate'))
      }, address)
      if (isInApp) await settle()
      const isSignedOut = page.url().includes('/auth/') && !home.includes('/auth/')
      if (!isInApp || isSignedOut) await load(address)
      return screenAt(page.url()) === screenAt(address)
    }

    /** Steps that have become needless are left out, such as the tap on a tab that is still open. */
    async function reach({ name, address, steps }: Place) {
      if (!(await open(address))) return false
      let left = steps
      for (let tries = 0; tries < 10; tries++) {
        const seen = await look()
        if (seen.name === name) return true
        const next = left.findLastIndex(step => seen.controls.includes(step))
        if (next >= 0) {
          way = [address, ...steps].join(' › ')
          await tap(seen, left[next]!)
          left = left.slice(next + 1)
        } else {
          // A sheet may have opened over it by itself.
          if (seen.isSheet) await page.keyboard.press('Escape')
          await page.waitForTimeout(100)
        }
      }
      return false
    }

    async function visit(place: Place) {
      const { name, address, steps } = place
      /** The way to each control, with what was tapped before it appeared. */
      const ways = new Map<string, string[]>()
      let last = steps
      while (!isOver()) {
        const seen = await look()
        if (seen.name === name) {
          for (const control of seen.controls) if (!ways.has(control)) ways.set(control, [...last, control])
          // What has appeared last is tapped first, because it may be gone after another tap.
          const next = seen.controls
            .toSorted((one, other) => ways.get(other)!.length - ways.get(one)!.length)
            .find(control => take(name, control))
          if (!next) return
          taps++
          last = ways.get(next)!
          way = [address, ...last].join(' › ')
          await tap(seen, next)
          continue
        }
        const isSameScreen = screenAt(seen.address) === screenAt(address)
        if (seen.name && isSameScreen) plan({ name: seen.name, address, steps: last })
        else if (seen.name) plan({ name: seen.name, address: seen.address, steps: [] })
        if (seen.isSheet) {
          await page.keyboard.press('Escape')
          await settle()
        }
        if ((await look()).name !== name && !(await reach(place))) return
        last = steps
      }
    }

    await load('/')
    await settle()
    const home = page.url()
    // To tap everything takes long, so first of all every address is opened.
    while (toOpen.length > 0 && !isOver()) {
      const address = toOpen.shift()!
      const name = (await open(address)) && (await look()).name
      if (name) plan({ name, address, steps: [] })
    }
    while (toVisit.length > 0 && !isOver()) {
      const place = toVisit.shift()!
      const before = taps
      if (await reach(place)) await visit(place)
      // More may have come in the meantime.
      if (taps > before && place.steps.length === 0) toVisit.push(place)
    }
  }

  return { walk, faults, tapped }
}
