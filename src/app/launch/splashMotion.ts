/** Returns the bar's next value. It covers half of the remaining distance, so that jumps look like steady motion. */
export function nextShown(shown: number, progress: number) {
  const target = Math.min(1, progress)
  if (target <= shown) return shown
  return Math.min(target, shown + Math.max((target - shown) * 0.5, 0.01))
}

export const moveMs = 600
const percentHeight = 40

/** The fill is as long as the bar and slides in from its left end. */
export function slideFill(fill: HTMLElement, value: number) {
  glide(fill, `translateX(${(value - 1) * 100}%)`, 'linear')
}

/** Moves the strip of numbers to a percentage, showing each number in between in turn. */
export function rollPercent(strip: HTMLElement, percent: number) {
  const seen = Math.round(-new DOMMatrixReadOnly(getComputedStyle(strip).transform).m42 / percentHeight)
  const steps = Math.min(100, Math.max(1, Math.abs(percent - seen)))
  glide(strip, `translateY(${-percent * percentHeight}px)`, `steps(${steps})`)
}

/** Animates from the element's current transform, so that interrupting a running animation causes no jump. */
function glide(element: HTMLElement, transform: string, easing: string) {
  const from = getComputedStyle(element).transform
  // An earlier animation that holds its end would keep this one off the compositor.
  for (const earlier of element.getAnimations()) earlier.cancel()
  element.animate([{ transform: from }, { transform }], { duration: moveMs, easing, fill: 'forwards' })
}
