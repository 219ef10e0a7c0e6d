import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { alreadyCounted } from '../../balanceChange'
import { bitCount, type PillParts } from './balanceTick'
import { createPillMotion } from './pillMotion'

const newPart = () => document.createElement('span')
const place = { side: 1, room: 120, isBrief: () => false, unit: 'آفرین', tick: () => {} } as const
let endTag: () => void

/** A pill under reduced motion, so that its number changes at once. Its tag stays until endTag. */
function openPill(start: number) {
  const parts = {
    ...Object.fromEntries(
      ['wrap', 'tag', 'amount', 'reason', 'icon', 'flash', 'number', 'live'].map(name => [name, newPart()]),
    ),
    bits: [],
  } as unknown as PillParts
  const stay = new Promise<void>(resolve => {
    endTag = resolve
  })
  const animate = (finished: Promise<void>) => () => ({ finished, cancel: () => {} }) as unknown as Animation
  parts.flash.animate = animate(Promise.resolve())
  parts.tag.animate = animate(stay)
  return { pill: createPillMotion(parts, start), shown: () => parts.number.textContent, parts }
}

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

test('a held pill keeps its number until the last release', async () => {
  const { pill, shown } = openPill(100)
  pill.setValue(110)
  await pass(119)
  expect(shown()).toBe('۱۰۰')
  await pass(1)
  expect(shown()).toBe('۱۱۰')
  pill.hold()
  pill.hold()
  pill.setValue(1250)
  await pass(1000)
  pill.release()
  expect(shown()).toBe('۱۱۰')
  pill.release()
  expect(shown()).toBe('۱٬۲۵۰')
})

test('a change that the balance already includes is not counted again', async () => {
  const { pill, shown, parts } = openPill(100)
  pill.hold()
  pill.setValue(120)
  const change = { currency: 'velmor', delta: 20, reason: 'هدیه', at: Date.now() } as const
  await pass(300)
  pill.play(change, place)
  await pass(0)
  expect(shown()).toBe('۱۲۰')
  expect(parts.live.textContent).toBe('+۲۰ آفرین، هدیه')
  endTag()
  await pass(0)
  pill.release()
  expect([shown(), parts.live.textContent]).toEqual(['۱۲۰', ''])
})

test('a change that is said to be counted never rolls past a balance that came before it', async () => {
  const { pill, shown } = openPill(160)
  await pass(3000)
  pill.play({ currency: 'velmor', delta: 50, reason: 'هدیه', at: alreadyCounted }, place)
  await pass(0)
  expect(shown()).toBe('۱۶۰')
})

test('a change played before its balance came does not fall back to the old one meanwhile', async () => {
  const { pill, shown } = openPill(100)
  const gift = { currency: 'velmor', delta: 20, reason: 'هدیه' } as const
  await pass(10)
  pill.play({ ...gift, at: Date.now() }, place)
  await pass(0)
  endTag()
  await pass(5000)
  expect(shown()).toBe('۱۲۰')
  pill.setValue(115)
  await pass(120)
  expect(shown()).toBe('۱۱۵')

  pill.play({ ...gift, at: Date.now() + 1 }, place)
  await pass(7000)
  expect(shown()).toBe('۱۳۵')
  // The balance never came, so the known one shows again.
  await pass(1000)
  expect(shown()).toBe('۱۱۵')
})

test('a balance that becomes known while a change plays shows at once', async () => {
  const { pill, shown } = openPill(0)
  pill.play({ currency: 'velmor', delta: 20, reason: 'هدیه' }, place)
  await pass(0)
  pill.setValue(120)
  pill.settle()
  expect(shown()).toBe('۱۲۰')
})

test('changes play one after the other, and never below nothing', async () => {
  const { pill, shown, parts } = openPill(30)
  pill.play({ currency: 'velmor', delta: -50, reason: 'پادکست' }, place)
  pill.play({ currency: 'velmor', delta: 0, reason: 'سقف' }, place)
  await pass(0)
  expect([shown(), parts.reason.textContent, parts.amount.textContent]).toEqual(['۰', 'پادکست', '−۵۰'])
  endTag()
  await pass(0)
  expect([parts.reason.textContent, parts.amount.hidden]).toEqual(['سقف', true])
  expect([7, -25, 120].map(bitCount)).toEqual([3, 5, 6])
})
