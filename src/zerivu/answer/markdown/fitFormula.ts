const smallestFit = 0.72

/** Makes a formula that is too wide smaller, within limits. */
function fitWidth(block: HTMLElement) {
  block.style.removeProperty('--fit')
  const { paddingLeft, paddingRight } = getComputedStyle(block)
  const room = block.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
  const factor = room / block.firstElementChild!.scrollWidth
  if (factor < 1) block.style.setProperty('--fit', String(Math.max(smallestFit, Math.floor(factor * 100) / 100)))
}

/** Marks the sides on which there is more to scroll to. */
function mark(block: HTMLElement) {
  const hidden = block.scrollWidth - block.clientWidth
  const left = hidden > 1 && block.scrollLeft > 1
  const right = hidden > 1 && block.scrollLeft < hidden - 1
  if (left || right) block.dataset.more = left && right ? 'both' : left ? 'start' : 'end'
  else delete block.dataset.more
}

/** Fits a display formula into its line, and again when the line's width or the fonts change. Returns the cleanup. */
export function keepFormulaFitted(block: HTMLElement) {
  let width = 0
  const update = () => {
    fitWidth(block)
    mark(block)
  }
  // It reports once at the beginning too, right after the layout, so that nothing has to be laid out twice.
  const observer = new ResizeObserver(() => {
    if (block.clientWidth === width) return
    width = block.clientWidth
    if (width > 0) update()
  })
  const markAgain = () => mark(block)
  observer.observe(block)
  block.addEventListener('scroll', markAgain, { passive: true })
  document.fonts.addEventListener('loadingdone', update)
  return () => {
    observer.disconnect()
    block.removeEventListener('scroll', markAgain)
    document.fonts.removeEventListener('loadingdone', update)
  }
}
