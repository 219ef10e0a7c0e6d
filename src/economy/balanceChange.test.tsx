import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  announceBalanceChange,
  findPillTarget,
  isBalanceAnimationPlaying,
  type PillTarget,
  playOnPillTarget,
  registerPillTarget,
  setFloatingPillTarget,
} from './balanceChange'

const toasts = vi.hoisted(() => [] as unknown[][])
vi.mock('@/ui/toast/toast', () => ({
  toastPresets: { afarin: { className: 'gold' } },
  showToast: Object.assign((...toast: unknown[]) => toasts.push(['plain', ...toast]), {
    success: (...toast: unknown[]) => toasts.push(['success', ...toast]),
    custom: () => toasts.push(['coin']),
  }),
}))

const change = { currency: 'afarin', delta: 15, reason: 'خوندن گفتار' } as const
const undo: (() => void)[] = []

/** A pill in a box of the page, both 100 px wide and in sight, but for what is said. */
function addPill({ box = {}, top = 10, boxTop = 0, style = 'overflow: visible', covers = true } = {}) {
  const parent = document.createElement('div')
  parent.setAttribute('style', style)
  for (const [name, value] of Object.entries(box)) parent.setAttribute(name, String(value))
  const element = parent.appendChild(document.createElement('span'))
  parent.getBoundingClientRect = () => new DOMRect(0, boxTop, 100, 60)
  element.getBoundingClientRect = () => new DOMRect(0, top, 100, 40)
  document.body.append(parent)
  const calls: string[] = []
  const target: PillTarget = {
    element: () => element,
    covers: () => covers,
    hold: () => calls.push('hold'),
    release: () => calls.push('release'),
    play: async () => void calls.push('play'),
  }
  undo.push(
    registerPillTarget(() => target),
    () => parent.remove(),
  )
  return { target, calls, parent }
}

function openSheet() {
  const sheet = document.createElement('div')
  sheet.setAttribute('role', 'dialog')
  sheet.setAttribute('data-open', '')
  document.body.append(sheet)
  undo.push(() => sheet.remove())
  return sheet
}

beforeEach(() => {
  vi.useFakeTimers()
  toasts.length = 0
})
afterEach(() => {
  for (const step of undo.splice(0)) step()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test.each([
  ['on a hidden page', { box: { 'data-hidden': true } }],
  ['on a page kept warm', { box: { 'data-warm': '' } }],
  ['on a page that leaves', { box: { 'data-leaving': true } }],
  ['scrolled out of its list', { style: 'overflow-x: hidden; overflow-y: auto', boxTop: 300 }],
  ['below the window', { top: 5000, boxTop: 5000 }],
  ['of the other currency', { covers: false }],
])('a pill %s is passed over', (_, pill) => {
  addPill(pill)
  const { target } = addPill({ box: { 'data-hidden': false } })
  addPill()
  expect(findPillTarget('afarin')).toBe(target)
})

test('a pill in a sheet comes first, and does not wait for the sheet', async () => {
  addPill()
  const { target, calls } = addPill({ box: { role: 'dialog', 'data-open': '' } })
  expect(findPillTarget('afarin')).toBe(target)
  announceBalanceChange(change)
  expect(isBalanceAnimationPlaying()).toBe(true)
  await vi.advanceTimersByTimeAsync(0)
  expect(calls).toEqual(['hold', 'play', 'release'])
  expect(isBalanceAnimationPlaying()).toBe(false)
})

test('a change waits for the page and for open sheets, but not for ever', async () => {
  const { target, calls } = addPill()
  const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  announceBalanceChange(change)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(calls).toEqual(['hold'])
  isHidden.mockReturnValue(false)
  await vi.advanceTimersByTimeAsync(340)
  expect(calls).toEqual(['hold', 'play', 'release'])

  calls.length = 0
  const sheet = openSheet()
  announceBalanceChange(change)
  await vi.advanceTimersByTimeAsync(1000)
  expect(calls).toEqual(['hold'])
  sheet.removeAttribute('data-open')
  await vi.advanceTimersByTimeAsync(340)
  expect(calls).toEqual(['hold', 'play', 'release'])

  calls.length = 0
  sheet.setAttribute('data-open', '')
  const skipped = playOnPillTarget(target, change)
  await vi.advanceTimersByTimeAsync(30_100)
  await skipped
  expect(calls).toEqual(['hold', 'release'])
})

test('a pill that fails is released all the same', async () => {
  const { target, calls } = addPill({ box: { role: 'dialog' } })
  target.play = () => Promise.reject(new Error('gone'))
  announceBalanceChange(change)
  await vi.advanceTimersByTimeAsync(0)
  expect(calls).toEqual(['hold', 'release'])
  expect(isBalanceAnimationPlaying()).toBe(false)
})

test('without a pill in sight the floating ones show the change, and without those a toast', async () => {
  const { target, calls } = addPill({ box: { 'data-hidden': true } })
  const stop = setFloatingPillTarget(() => target)
  openSheet()
  announceBalanceChange(change)
  await vi.advanceTimersByTimeAsync(0)
  expect(calls).toEqual(['hold', 'play', 'release'])
  stop()

  announceBalanceChange(change)
  await import('./widgets/AfarinCoinToast')
  announceBalanceChange({ ...change, delta: -1200 })
  announceBalanceChange({ ...change, delta: 0 })
  announceBalanceChange({ ...change, currency: 'velmor', delta: 50 })
  expect(toasts).toEqual([
    ['coin'],
    ['plain', '\u2066−۱٬۲۰۰\u2069 آفرین', { className: 'gold', description: change.reason }],
    ['plain', change.reason, { className: 'gold' }],
    ['success', '\u2066+۵۰\u2069 ولمور', { description: change.reason }],
  ])
})
