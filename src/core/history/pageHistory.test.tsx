import { expect, test, vi } from 'vitest'
import { fakeHistory, loadPage } from './fakeHistory'

vi.mock('../flags/featureFlags', () => ({ isFeatureEnabled: () => true }))

interface Sheet {
  name: string
  /** How many screens were open when it opened. */
  screens: number
  close: () => void
}

/** Loads the navigation stack, with sheets that register and unregister as React does it, at the end of a tap. */
async function openApp() {
  vi.clearAllTimers()
  const tab = fakeHistory()
  loadPage()
  const { useNavStack } = await import('../nav/navStack')
  const { registerDrawerHistory } = await import('./drawerHistory')
  const nav = useNavStack.getState
  nav().initStack([{ kind: 'tab', tab: 'home' }])
  const sheets = new Set<Sheet>()
  const effects: (() => void)[] = []
  const endTap = () => {
    for (const run of effects.splice(0)) run()
  }
  let opened = 0
  function openSheet() {
    let unregister = () => {}
    const sheet: Sheet = {
      name: `sheet${++opened}`,
      screens: nav().stack.length,
      close: () => {
        if (!sheets.delete(sheet)) return
        effects.push(() => unregister())
        setTimeout(endTap)
      },
    }
    sheets.add(sheet)
    effects.push(() => {
      unregister = registerDrawerHistory(sheet.close)
    })
    return sheet
  }
  const screens = () => nav().stack.map(entry => (entry.kind === 'tab' ? entry.tab : entry.kind))
  return { nav, tab, sheets, openSheet, endTap, screens }
}

/**
 * Taps and goes Back at random, and compares what is open with what the student expects. Returns the story of the walk if
 * something went wrong, or null.
 */
async function walk(seed: number): Promise<string | null> {
  const { nav, tab, sheets, openSheet, endTap, screens } = await openApp()
  let state = seed
  /** Returns a whole number from 0 up to, but not including, the limit. */
  const random = (limit: number) => {
    state = (state * 48_271) % 2_147_483_647
    return state % limit
  }
  const chance = (percent: number) => random(100) < percent
  const story = [`walk ${seed}`]
  let pauseMs = 1500
  /** Whether the last step has closed only one thing, which slides away. A quick Back is still meant for that. */
  let slides = false
  /** After a tap that did several things, it isn't clear what a quick Back is meant for. */
  let isClear = true

  for (let step = 0; step < 12; step++) {
    const before = screens()
    let expected = before
    let open = [...sheets]
    const did: string[] = []
    if (chance(30) && (isClear || pauseMs === 1500) && before.length + open.length > 1) {
      did.push('Back')
      history.back()
      if (slides && pauseMs < 600) did.push('for what slides away')
      else if (open.length > 0) open.pop()
      else expected = before.slice(0, -1)
      slides = false
    } else {
      const closing = chance(40) ? open.pop() : undefined
      closing?.close()
      const turn = random(10)
      if (turn === 0) nav().openFocus()
      else if (turn === 1) nav().openAi(null)
      else if (turn === 2) nav().setTab(before[0] === 'home' ? 'study' : 'home')
      else if (turn <= 4) nav().back()
      expected = screens()
      const isMoved = expected.join() !== before.join()
      // A sheet closes with the screen that it was opened on.
      open = open.filter(sheet => sheet.screens <= expected.length)
      const opening = chance(30) ? openSheet() : undefined
      endTap()
      if (closing) did.push(`close ${closing.name}`)
      if (isMoved) did.push(`go to ${expected.join(' ')}`)
      if (opening) did.push(`open ${opening.name}`)
      if (did.length === 0) continue
      const leavesTutor = isMoved && turn > 2 && before.at(-1) === 'ai' && open.length === 0
      slides = did.length === 1 && (closing !== undefined || leavesTutor)
      if (opening) open.push(opening)
    }
    // After 2 ms, the browser has not moved yet.
    pauseMs = pauseMs === 2 ? 1500 : [did[0] === 'Back' ? 40 : 2, 40, 400, 1500][random(4)]!
    isClear = did.length === 1 && pauseMs > 2
    vi.advanceTimersByTime(pauseMs)

    const seen = [...screens(), ...[...sheets].map(sheet => sheet.name)]
    const wanted = [...expected, ...open.map(sheet => sheet.name)]
    story.push(`${did.join(', ')}, wait ${pauseMs} ms: ${seen.join(' ')} | ${tab.trail()}`)
    const hasEntries = pauseMs < 1500 || tab.trail().split(' ').length === wanted.length
    if (pauseMs > 2 && (seen.join() !== wanted.join() || !hasEntries)) {
      return [...story, `expected ${wanted.join(' ')}, with an entry for each`].join('\n')
    }
  }
  return null
}

test('whatever opens and closes, Back closes what is on top, and nothing else closes', async () => {
  vi.useFakeTimers()
  for (let seed = 1; seed <= 500; seed++) expect(await walk(seed)).toBeNull()
})
