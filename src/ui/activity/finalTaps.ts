import { onStudentMove } from '@/core/history/pageHistory'
import { type Arrival, arrive, isNear, lastPress, longAgo, type Place, readingMs } from './strayTaps'

// What costs something or can't be taken back refuses a tap that was meant for what stood in its place before. It may
// have come there, moved there, or changed its words. So the place of the last tap is watched, and no button has to know.
// This holds for each control that shows a price, and for everything in an element with `data-final`.

const controls = 'a, button, label, input, [role="button"], [role="option"]'
const price = /[۰-۹]\s*(ولمور|آفرین)/
const prize = /جایزه/

/** What a control says, also to a screen reader. */
function wordsOf(control: Element) {
  const named = [control, ...control.querySelectorAll('[aria-label], [title]')]
  const names = named.flatMap(element => [element.getAttribute('aria-label'), element.getAttribute('title')])
  return [control.textContent, ...names].join('\n')
}

function showsPrice(control: Element) {
  const words = wordsOf(control)
  return price.test(words) && !prize.test(words)
}
export const isFinalControl = (control: Element) => control.closest('[data-final]') !== null || showsPrice(control)

/** A control that has been in the place of the last tap. */
interface Seen {
  control: Element
  /** Without numbers, as they may be counting. */
  meaning: string
  arrival: Arrival
}

const meaningOf = (control: Element) => wordsOf(control).replace(/[۰-۹]+/g, '')
const findIn = (seen: Seen[], control: Element) => {
  const meaning = meaningOf(control)
  return seen.find(known => known.control === control && known.meaning === meaning)
}

/** A second tap is rarely further away. */
const aroundPx = 12
const around = [
  [0, 0],
  [-aroundPx, 0],
  [aroundPx, 0],
  [0, -aroundPx],
  [0, aroundPx],
] as const

/** Adds the controls that lie in a place now, if they aren't known there. */
function look({ clientX, clientY }: Place, seen: Seen[], arrival?: Arrival) {
  for (const [x, y] of around) {
    const control = document.elementFromPoint(clientX + x, clientY + y)?.closest(controls)
    if (control && !findIn(seen, control))
      seen.push({ control, meaning: meaningOf(control), arrival: arrival ?? arrive() })
  }
  return seen
}

let place: (Place & { until: number; seen: Seen[] }) | null = null
/** What lay under the finger before the press, which may bring something itself. */
let pressed: Seen[] = []
let watch: ReturnType<typeof setInterval> | undefined
const lookMs = 100
/** Nobody's finger waits in the same place for longer than this. */
const watchMs = 10_000

function leavePlace() {
  place = null
  clearInterval(watch)
}

function watchPlace() {
  const { clientX, clientY } = lastPress()
  leavePlace()
  place = { clientX, clientY, until: performance.now() + watchMs, seen: pressed }
  watch = setInterval(lookAgain, lookMs)
}

function lookAgain() {
  // A phone that slept hasn't looked meanwhile.
  if (place && performance.now() < place.until) look(place, place.seen)
  else leavePlace()
}

/** Whether the last tap was made in the place of the one before, on something that she can't have read there yet. */
function isUnread(control: Element) {
  lookAgain()
  if (!place || !isNear(place, lastPress())) return false
  const paintedAt = findIn(place.seen, control)?.arrival.paintedAt ?? 0
  // What comes is noticed with the next look.
  return lastPress().timeStamp < paintedAt + readingMs - lookMs
}

const early = { capture: true }
window.addEventListener(
  'pointerdown',
  event => {
    pressed = look(event, [], longAgo)
  },
  early,
)
window.addEventListener(
  'click',
  event => {
    // Keys and screen readers press what has the focus, wherever it lies. Other taps have been refused already.
    if (event.detail === 0 || event.defaultPrevented) return
    const control = (event.target as Element).closest(controls)
    if (control && isFinalControl(control) && isUnread(control)) {
      event.preventDefault()
      event.stopPropagation()
    } else {
      watchPlace()
    }
  },
  early,
)

// What comes under the finger because she scrolls is what she is looking for, Back leads to what she knows, and between
// the halves of a double tap nobody types.
window.addEventListener('pointercancel', leavePlace, early)
window.addEventListener('wheel', leavePlace, { capture: true, passive: true })
window.addEventListener('beforeinput', leavePlace, early)
onStudentMove(leavePlace)
