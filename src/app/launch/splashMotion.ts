/** Where the bar goes next: half of the way that is left, so that jumps of the progress read as steady motion. */
export function nextShown(shown: number, progress: number) {
  const target = Math.min(1, progress)
  if (target <= shown) return shown
  return Math.min(target, shown + Math.max((target - shown) * 0.5, 0.01))
}

export const moveTime = 600
const percentHeight = 40

/** The fill is as long as the bar and slides in from its left end. */
export function slideFill(fill: HTMLElement, value: number) {
  glide(fill, `translateX(${(value - 1) * 100}%)`, 'linear')
}

/** Rolls the strip to a percent; each one in between shows in turn. */
export function rollPercent(strip: HTMLElement, percent: number) {
  const seen = Math.round(-new DOMMatrixReadOnly(getComputedStyle(strip).transform).m42 / percentHeight)
  const steps = Math.min(100, Math.max(1, Math.abs(percent - seen)))
  glide(strip, `translateY(${-percent * percentHeight}px)`, `steps(${steps})`)
}

/** Starts from where a running animation stands. */
function glide(element: HTMLElement, transform: string, easing: string) {
  const from = getComputedStyle(element).transform
  element.animate([{ transform: from }, { transform }], { duration: moveTime, easing, fill: 'forwards' })
}
