const keepHeight = (element: HTMLElement, property: string) => {
  // A sheet that isn't laid out measures 0, and keeps its last height.
  if (element.offsetHeight) element.parentElement?.style.setProperty(property, `${element.offsetHeight}px`)
}

/**
 * Returns a ref that keeps the element's height in a style property of its parent. The conversation pads itself with it,
 * because the header and the composer lie over it.
 */
const keepHeightAs = (property: string) => (element: HTMLElement | null) => {
  const parent = element?.parentElement
  if (!element || !parent) return
  const measure = () => keepHeight(element, property)
  measure()
  const observer = new ResizeObserver(measure)
  observer.observe(element, { box: 'border-box' })
  return () => {
    observer.disconnect()
    parent.style.removeProperty(property)
  }
}

export const keepHeaderHeight = keepHeightAs('--zerivu-top')
export const keepDockHeight = keepHeightAs('--zerivu-bottom')
/** Measures the composer at once, for whoever scrolls the conversation in the same frame. */
export const measureDock = (dock: HTMLElement) => keepHeight(dock, '--zerivu-bottom')
