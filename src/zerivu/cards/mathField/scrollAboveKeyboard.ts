/** Room for the check button and the mode switch below the field. */
const roomBelow = 56
/** Room for what covers the top of a sheet. */
const roomAbove = 96
const gap = 12

/** Returns by how much to scroll so that the field stands between the top of the screen and the keyboard. */
export function shiftAboveKeyboard(
  field: { top: number; bottom: number },
  screenHeight: number,
  keyboardHeight: number,
) {
  const overflow = field.bottom + roomBelow - (screenHeight - keyboardHeight - gap)
  return overflow > 0 ? overflow : Math.min(0, field.top - roomAbove)
}

export function scrollAboveKeyboard(field: Element) {
  const keyboard = window.mathVirtualKeyboard
  const { height } = keyboard.boundingRect
  if (!keyboard.visible || !height) return
  const shift = shiftAboveKeyboard(field.getBoundingClientRect(), window.innerHeight, height)
  if (shift) findScroller(field.closest('[data-kind]') ?? field)?.scrollBy({ top: shift, behavior: 'smooth' })
}

/** Returns the first frame around the element that has something to scroll. */
function findScroller(element: Element) {
  for (let frame = element.parentElement; frame; frame = frame.parentElement) {
    if (frame.scrollHeight > frame.clientHeight && /auto|scroll/.test(getComputedStyle(frame).overflowY)) return frame
  }
  return null
}
