import { formatPersianNumber } from '@/core/format/persian'
import { wait } from '@/core/time/wait'
import { showToast, toastPresets } from '@/ui/toast/toast'

export type Currency = 'afarin' | 'velmor'

export interface BalanceChange {
  currency: Currency
  /** Above 0 for a gain, below for a spend; at 0 only the reason is shown. */
  delta: number
  /** A short line shown beside the amount. */
  reason: string
  /** When its request was sent, by the device's clock. A balance that reached the pill later already includes it. */
  at?: number
}

/**
 * The `at` of a change that any balance on the device may include: its answer told the balance, or an earlier try may
 * have made it. The pill then rolls to the balance that it has, and never past it.
 */
export const alreadyCounted = 0

/** How a pill, or a pair of them, takes part. */
export interface PillTarget {
  element: () => HTMLElement | null
  /** Absent when both balances are shown. */
  covers?: (currency: Currency) => boolean
  /** Keeps the number shown as it is, until each hold has had its release. */
  hold: (currency: Currency) => void
  release: (currency: Currency) => void
  /** Resolves when the change has been played. */
  play: (currency: Currency, change: BalanceChange) => Promise<void>
}
type TargetGetter = () => PillTarget | null

const recheckMs = 160
/** A change that waited this long for the open sheets is not shown any more. */
const sheetPatienceMs = 30_000
const sheetSettleMs = 180

const targets = new Set<TargetGetter>()
let floatingTarget: TargetGetter | null = null
let playing = 0

export function registerPillTarget(getter: TargetGetter): () => void {
  targets.add(getter)
  return () => {
    targets.delete(getter)
  }
}

export function setFloatingPillTarget(getter: TargetGetter): () => void {
  floatingTarget = getter
  return () => {
    if (floatingTarget === getter) floatingTarget = null
  }
}

const getFloatingPillTarget = () => floatingTarget?.() ?? null

/** True while a change waits for its pill or plays on it. */
export const isBalanceAnimationPlaying = () => playing > 0

/** The pill on which a change plays: one in an open sheet, else the first on the page. */
export function findPillTarget(currency: Currency): PillTarget | null {
  const seen = [...targets]
    .map(getter => getter())
    .filter(target => target !== null)
    .filter(target => target.covers?.(currency) !== false && isSeen(target.element()))
  return seen.find(isInSheet) ?? seen[0] ?? null
}

const isInSheet = (target: PillTarget) => !!target.element()?.closest('[role="dialog"]')

// The page stack keeps pages alive that nobody sees: hidden, warm under the top one, or on their way out.
const unseenPage = '[data-hidden]:not([data-hidden="false"]), [data-warm], [data-leaving]'

function isSeen(element: HTMLElement | null) {
  if (!element?.isConnected || element.closest(unseenPage)) return false
  const { left, top, width, height } = element.getBoundingClientRect()
  const x = left + width / 2
  const y = top + height / 2
  if (!width || !height || x < 0 || y < 0 || x > innerWidth || y > innerHeight) return false
  for (let box = element.parentElement; box && box !== document.body; box = box.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(box)
    if (overflowX === 'visible' && overflowY === 'visible') continue
    const clip = box.getBoundingClientRect()
    if (x < clip.left || x > clip.right || y < clip.top || y > clip.bottom) return false
  }
  return true
}

/** Holds the balance on the pill that would play a change of it now. Returns a function that releases it. */
export function holdBalance(currency: Currency): () => void {
  const target = findPillTarget(currency) ?? getFloatingPillTarget()
  target?.hold(currency)
  return () => target?.release(currency)
}

export async function playOnPillTarget(
  target: PillTarget,
  change: BalanceChange,
  { waitForSheets = !isInSheet(target) } = {},
) {
  target.hold(change.currency)
  playing += 1
  const startedAt = Date.now()
  const isBlocked = () => waitForSheets && document.querySelector('[role="dialog"][data-open]') !== null
  try {
    while (document.hidden || (isBlocked() && Date.now() - startedAt < sheetPatienceMs)) await wait(recheckMs)
    if (isBlocked()) return
    if (waitForSheets) await wait(sheetSettleMs)
    await target.play(change.currency, change)
  } finally {
    playing -= 1
    target.release(change.currency)
  }
}

/** Shows a change of a balance: on a pill in sight, else on the floating pills, else as a toast. It changes nothing. */
export function announceBalanceChange(change: BalanceChange) {
  const target = findPillTarget(change.currency)
  const floating = getFloatingPillTarget()
  if (target) playOnPillTarget(target, change).catch(() => {})
  else if (floating) playOnPillTarget(floating, change, { waitForSheets: false }).catch(() => {})
  else toastChange(change)
}

/** The signed amount, in Persian digits. */
export const signedAmount = (delta: number) => `${delta < 0 ? '−' : '+'}${formatPersianNumber(Math.abs(delta))}`

function toastChange({ currency, delta, reason }: BalanceChange) {
  // The isolate keeps the sign before the number.
  const amount = `\u2066${signedAmount(delta)}\u2069`
  const toastAfarin = () => showToast(`${amount} آفرین`, { ...toastPresets.afarin, description: reason })
  if (!delta) showToast(reason, currency === 'afarin' ? toastPresets.afarin : {})
  else if (currency === 'velmor') showToast.success(`${amount} ولمور`, { description: reason })
  else if (delta < 0) toastAfarin()
  else import('./widgets/AfarinCoinToast').then(coin => coin.showAfarinCoinToast(delta, reason), toastAfarin)
}
