import { createSerialQueue } from '@/core/serialQueue'
import { prefersReducedMotion } from '@/ui/env/signals'
import type { BalanceChange, Currency, PillTarget } from '../../balanceChange'
import type { BalancePillHandle } from './BalancePill'
import { pillIconInset } from './pillTone'

/** The space between a tag and the other pill's number, in px. */
const numberGap = 6

interface Pair {
  row: () => HTMLElement | null
  pill: (currency: Currency) => BalancePillHandle | null
  /** The row is not displayed between plays, and a pill comes in from outside the screen. */
  floating: boolean
}

/** Plays changes on a pair of pills, one at a time, each with its tag in the space between them. */
export function createPairTarget({ row, pill, floating }: Pair): PillTarget {
  const enqueue = createSerialQueue()
  let waiting = 0

  async function play(currency: Currency, change: BalanceChange) {
    const own = pill(currency)
    const face = own?.wrap()
    const other = pill(currency === 'velmor' ? 'afarin' : 'velmor')?.wrap()
    const element = row()
    if (!own || !face || !other || !element) return
    if (floating) element.hidden = false
    const [box, otherBox] = [face.getBoundingClientRect(), other.getBoundingClientRect()]
    const side = box.left + box.width / 2 < otherBox.left + otherBox.width / 2 ? 1 : -1
    const free = side === 1 ? otherBox.left - box.right : box.left - otherBox.right
    // A floating pill comes alone, so the other one's place is free too. Otherwise the tag may cover its empty end.
    const gap = free + (floating ? otherBox.width : emptyEndOf(other, side))
    const place = { side, room: gap + pillIconInset, isBrief: () => waiting > 0 } as const
    // A tag that finds too little room lies over the other pill, not under it.
    face.style.zIndex = '1'
    const leave = floating ? await slideIn(face, side) : undefined
    await own.play(change, place)
    await leave?.()
    face.style.zIndex = ''
  }

  return {
    element: row,
    hold: currency => pill(currency)?.hold(),
    release: currency => pill(currency)?.release(),
    play: (currency, change) => {
      waiting += 1
      return enqueue(async () => {
        waiting -= 1
        try {
          await play(currency, change)
        } finally {
          const element = row()
          if (floating && !waiting && element) element.hidden = true
        }
      })
    },
  }
}

/** Returns how far a tag that comes from this side can reach over a pill without covering its number. */
function emptyEndOf(pill: HTMLElement, side: 1 | -1) {
  const text = document.createRange()
  text.selectNodeContents(pill.querySelector('[data-part="number"]') ?? pill)
  const [box, number] = [pill.getBoundingClientRect(), text.getBoundingClientRect()]
  return Math.max(0, (side === 1 ? number.left - box.left : box.right - number.right) - numberGap)
}

/** Brings a floating pill in from its side of the screen. Returns a function that takes it out again. */
async function slideIn(face: HTMLElement, side: 1 | -1) {
  const reduce = prefersReducedMotion()
  const outside = reduce
    ? { opacity: 0 }
    : { transform: side === 1 ? 'translateX(calc(-100% - 32px))' : 'translateX(calc(100% + 32px))' }
  const inside = reduce ? { opacity: 1 } : { transform: 'none' }

  face.style.visibility = 'visible'
  await ended(
    face.animate([outside, inside], {
      duration: reduce ? 160 : 480,
      easing: reduce ? 'linear' : 'cubic-bezier(0.22, 1.15, 0.36, 1)',
    }),
  )
  return async () => {
    const exit = face.animate([inside, outside], {
      duration: reduce ? 160 : 380,
      easing: reduce ? 'linear' : 'cubic-bezier(0.55, 0, 0.75, 0.3)',
      fill: 'forwards',
    })
    await ended(exit)
    face.style.visibility = ''
    exit.cancel()
  }
}

const ended = (animation: Animation) =>
  animation.finished.then(
    () => {},
    () => {},
  )
