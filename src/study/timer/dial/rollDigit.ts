/** How a digit comes in. Its height is in em, as is all movement: in percent the graphics chip would not help. */
export const digitRoll = { height: 1.52, ms: 550, easing: 'cubic-bezier(0.22, 1, 0.36, 1)' }

/** What a box holds before its first digit, which is simply there. */
export const blankDigit = ' '

const rest = { transform: 'none', opacity: 1 }
const away = (direction: number) => ({
  transform: `translateY(${0.78 * digitRoll.height * direction}em) scale(0.92)`,
  opacity: 0,
})

const rolling = new WeakMap<Element, { front: number; animations: Animation[] }>()

/**
 * Changes the digit of a box that holds two texts, of which one is seen. Rolling, the new one slides in from above (+1)
 * or below (-1) while the old one leaves.
 */
export function changeDigit(box: Element, text: string, roll: 1 | -1 | null) {
  const slots = [...box.children] as HTMLElement[]
  const { front, animations } = rolling.get(box) ?? { front: 0, animations: [] }
  const old = slots[front]!
  if (old.textContent === text) return
  for (const animation of animations) animation.finish()
  if (!roll || !old.animate || old.textContent === blankDigit) return write(old, text)

  const next = slots[1 - front]!
  write(next, text)
  next.style.opacity = '1'
  old.style.opacity = '0'
  rolling.set(box, {
    front: 1 - front,
    animations: [
      next.animate([away(-roll), rest], { duration: digitRoll.ms, easing: digitRoll.easing }),
      old.animate([rest, away(roll)], { duration: 450, easing: 'cubic-bezier(0.45, 0, 0.55, 1)' }),
    ],
  })
}

/** Into the text that is there: a new one would have the styles around it looked at again. */
function write(slot: HTMLElement, text: string) {
  slot.firstChild!.nodeValue = text
}
