/**
 * Returns a ref that keeps the element's height in a style property of its parent. The conversation pads itself with it,
 * because the header and the composer lie over it.
 */
const keepHeightAs = (property: string) => (element: HTMLElement | null) => {
  const parent = element?.parentElement
  if (!element || !parent) return
  const measure = () => {
    // A sheet that isn't laid out measures 0, and keeps its last height.
    if (element.offsetHeight) parent.style.setProperty(property, `${element.offsetHeight}px`)
  }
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
