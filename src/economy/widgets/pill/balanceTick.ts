import { type BalanceChange, signedAmount } from '../../balanceChange'
import { tagPadding } from './pillTone'
import type { RollingCounter } from './rollingCounter'

/** The elements of a `BalancePill` that the animation moves. */
export interface PillParts {
  wrap: HTMLElement
  tag: HTMLElement
  amount: HTMLElement
  reason: HTMLElement
  icon: HTMLElement
  flash: HTMLElement
  number: HTMLElement
  live: HTMLElement
  bits: HTMLElement[]
}

export interface TickPlace {
  /** 1: the tag slides out to the right of the pill, -1: to the left. */
  side: 1 | -1
  /** The width that the tag may take, in px. */
  room: number
  /** Returns true if other changes are waiting. This one is then shown for a shorter time. */
  isBrief: () => boolean
}

interface TickOptions extends TickPlace {
  unit: string
  counter: RollingCounter
  /** The balance to roll to. Without it, the change is added to the number that is shown. */
  to?: number
  /** Vibrates for so many ms. */
  tick: (durationMs: number) => void
  reduce: boolean
  lowfx: boolean
  /** Called with every animation and timer that is started, so that they can be cancelled. */
  track: (running: { cancel: () => void }) => void
}

const settle = 'cubic-bezier(0.22, 1, 0.36, 1)'
const leave = 'cubic-bezier(0.55, 0, 0.75, 0.3)'
const bounce = 'cubic-bezier(0.34, 1.56, 0.64, 1)'

const firstFlightMs = 300
const flightGapMs = 85
const flightMs = 600

/** Plays a change on a pill: the tag tells it, bits fly, the number rolls, the tag leaves. */
export async function playBalanceTick(parts: PillParts, { delta, reason }: BalanceChange, options: TickOptions) {
  const { side, room, isBrief, unit, counter, tick, reduce, lowfx, track } = options
  const target = Math.max(0, options.to ?? counter.shown + delta)
  const isGain = delta > 0

  function animate(part: HTMLElement, keyframes: Keyframe[], timing: KeyframeAnimationOptions) {
    const animation = part.animate(keyframes, timing)
    // `finished` rejects if the animation is cancelled, but whoever waits for its end has to go on all the same.
    const ended = animation.finished.then(
      () => {},
      () => {},
    )
    track(animation)
    return { ended, cancel: () => animation.cancel() }
  }
  function after(delayMs: number, action: () => void) {
    const timer = setTimeout(action, delayMs)
    track({ cancel: () => clearTimeout(timer) })
  }
  const bump = (scale: number, durationMs: number, delayMs: number) =>
    animate(parts.icon, [{}, { transform: `scale(${scale})`, offset: 0.4 }, {}], {
      duration: durationMs,
      delay: delayMs,
      easing: bounce,
    })
  const flash = (delayMs: number) =>
    animate(parts.flash, [{ opacity: 0 }, { opacity: 1, offset: 0.25 }, { opacity: 0 }], {
      duration: 760,
      delay: delayMs,
      easing: 'ease-out',
    })

  /** The tag stays for the whole roll, also when the number stands there already. */
  const roll = (durationMs: number, delayMs: number) =>
    Promise.all([
      counter.run(target, durationMs, { delayMs }),
      animate(parts.tag, [], { duration: delayMs + durationMs }).ended,
    ])

  parts.amount.textContent = signedAmount(delta)
  parts.amount.hidden = delta === 0
  parts.reason.textContent = reason
  parts.reason.hidden = false
  // Between two long balances there is too little room. The amount is shown whole all the same, over the other pill.
  const amountWidth = tagPadding.pill + parts.amount.offsetWidth + tagPadding.free
  parts.tag.style.maxWidth = `${Math.max(64, Math.round(room), amountWidth)}px`
  fitTexts(parts)
  // Of a reason that still doesn't fit, a letter or two would say nothing.
  parts.reason.hidden = delta !== 0 && parts.reason.scrollWidth > 2 * parts.reason.clientWidth
  if (parts.reason.hidden) parts.tag.style.fontSize = ''
  parts.live.textContent = delta === 0 ? reason : [`${signedAmount(delta)} ${unit}`, reason].filter(Boolean).join('، ')

  const tucked = { transform: `translateX(${-62 * side}%) scale(0.86)`, opacity: 0 }
  const out = { transform: 'none', opacity: 1 }
  const entrance = reduce
    ? animate(parts.tag, [{ opacity: 0 }, { opacity: 1 }], { duration: 200, fill: 'forwards' })
    : animate(
        parts.tag,
        [tucked, { transform: `translateX(${4 * side}%) scale(1.02)`, opacity: 1, offset: 0.7 }, out],
        { duration: 520, easing: settle, fill: 'forwards' },
      )
  if (!reduce) {
    animate(parts.reason, [{ transform: `translateX(${-8 * side}px)`, opacity: 0 }, {}], {
      duration: 360,
      delay: 180,
      easing: settle,
      fill: 'backwards',
    })
  }

  if (reduce || delta === 0) {
    if (delta !== 0) {
      flash(0)
      after(300, () => tick(14))
    }
    await (reduce ? counter.run(target, 0) : roll(500, 300))
  } else if (lowfx) {
    bump(isGain ? 1.12 : 0.9, 320, 420)
    flash(420)
    after(420, () => tick(isGain ? 16 : 10))
    await roll(700, 420)
  } else {
    const bits = parts.bits.slice(0, bitCount(delta))
    const tagPoint = centreOf(parts.amount, parts.wrap)
    const iconPoint = centreOf(parts.icon, parts.wrap)
    bits.forEach((bit, index) => {
      const leaves = firstFlightMs + flightGapMs * index
      const tagEnd = { x: tagPoint.x + ((index % 3) - 1) * 5, y: tagPoint.y + ((7 * index) % 5) - 2 }
      const [from, to] = isGain ? [tagEnd, iconPoint] : [iconPoint, tagEnd]
      const path = { from, to, arc: index % 2 ? 38 : 26, size: bit.offsetWidth || 18, isGain }
      animate(bit, flightOf(path), { duration: flightMs, delay: leaves, fill: 'backwards' })
      const beat = isGain ? leaves + flightMs - 40 : leaves
      const strength = isGain ? (index === bits.length - 1 ? 22 : 10) : 7
      bump(isGain ? 1.14 : 0.9, 260, beat)
      after(beat, () => tick(strength))
    })
    const lastLeaves = firstFlightMs + flightGapMs * (bits.length - 1)
    const flashAt = isGain ? firstFlightMs + flightMs - 40 : firstFlightMs
    const end = lastLeaves + (isGain ? flightMs : 200)
    flash(flashAt)
    await roll(Math.max(420, end - flashAt + 120), flashAt)
  }

  if (!reduce && delta !== 0) {
    animate(parts.number, [{}, { transform: 'scale(1.14)', offset: 0.35 }, {}], { duration: 360, easing: bounce })
  }
  await animate(parts.tag, [], { duration: isBrief() ? 650 : reduce ? 1800 : 1300 }).ended
  const exit = reduce
    ? animate(parts.tag, [{ opacity: 0 }], { duration: 200, fill: 'forwards' })
    : animate(parts.tag, [out, tucked], { duration: 340, easing: leave, fill: 'forwards' })
  await exit.ended
  entrance.cancel()
  exit.cancel()
  // A screen reader speaks a text only when it changes, and the next change may have the same one.
  parts.live.textContent = ''
}

/** Texts a little too long for their place get smaller, so that they can be read whole. */
function fitTexts({ tag, amount, reason }: PillParts) {
  tag.style.fontSize = ''
  const excess = (amount.offsetWidth + reason.scrollWidth) / (amount.offsetWidth + reason.clientWidth)
  if (excess > 1) tag.style.fontSize = `${Math.max(9.5, 12.5 / excess)}px`
}

export function bitCount(delta: number) {
  const amount = Math.abs(delta)
  if (amount >= 50) return 6
  return amount >= 10 ? 5 : 3
}

interface Point {
  x: number
  y: number
}

function centreOf(part: HTMLElement, wrap: HTMLElement): Point {
  const box = part.getBoundingClientRect()
  const origin = wrap.getBoundingClientRect()
  return { x: box.left + box.width / 2 - origin.left, y: box.top + box.height / 2 - origin.top }
}

/** A bit's way in an arc, as keyframes from its start to its end. */
function flightOf(path: { from: Point; to: Point; arc: number; size: number; isGain: boolean }): Keyframe[] {
  const { from, to, arc, size, isGain } = path
  return Array.from({ length: 11 }, (_, index) => {
    const p = index / 10
    const eased = p < 0.5 ? 4 * p ** 3 : 1 - (2 - 2 * p) ** 3 / 2
    const x = from.x + (to.x - from.x) * eased - size / 2
    const y = from.y + (to.y - from.y) * eased - 4 * arc * eased * (1 - eased) - size / 2
    const grown = isGain ? 0.4 + 3 * p : 0.7 + 1.5 * p
    const scale = p < 0.2 ? grown : 1 - (isGain ? 0.45 : 0.5) * (p - 0.2)
    const opacity = Math.min(1, p / 0.12, (1 - p) / 0.12)
    return { offset: p, transform: `translate(${x}px, ${y}px) scale(${scale})`, opacity }
  })
}
