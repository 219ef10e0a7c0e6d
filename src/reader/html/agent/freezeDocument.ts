import { rulesOf, scopeRule } from './scopedStyles'

const animatedProperties = [
  'opacity',
  'transform',
  'visibility',
  'filter',
  'clip-path',
  'stroke-dashoffset',
  'color',
  'background-color',
]
const standStill = '*, *::before, *::after { animation: none !important; transition: none !important }'
const xmlName = /^[a-z_][\w.-]*$/i

/**
 * Returns a copy of the document that looks as the page looks now, without scripts or shadow roots. What the markup
 * doesn't hold, such as typed values and the pixels of a canvas, is written into it.
 */
export function freezeDocument(): HTMLElement {
  // In a document without a window, the copy of a custom element doesn't run the page's constructor.
  const inert = document.implementation.createHTMLDocument()
  const styles = rulesOf(document).map(rule => rule.cssText)
  let hosts = 0

  const copyAll = (nodes: Iterable<Node>, host: number | '') => [...nodes].flatMap(node => copyNode(node, host))

  function copyNode(node: Node, host: number | ''): Node[] {
    // Comments are left out, because XML forbids the "--" that many of them hold.
    if (!(node instanceof Element)) return node instanceof Text ? [inert.importNode(node)] : []
    if (node.matches('script, noscript, style, link[rel~="stylesheet" i]')) return []
    if (node instanceof HTMLSlotElement) return copySlot(node, host)
    if (node instanceof HTMLCanvasElement) return [copyCanvas(node, inert)]

    const copy = inert.importNode(node) as HTMLElement
    freezeElement(node, copy)
    if (node instanceof HTMLTextAreaElement) copy.textContent = node.value
    else if (node.shadowRoot) copyShadowRoot(node.shadowRoot, copy)
    else copy.append(...copyAll(node.childNodes, host))
    keepScrollPosition(node, copy)
    return [copy]
  }

  function copySlot(slot: HTMLSlotElement, host: number | '') {
    if (!slot.assignedNodes().length) return copyAll(slot.childNodes, host)
    const copies = copyAll(slot.assignedNodes({ flatten: true }), host)
    for (const copy of copies) if (copy instanceof Element) copy.setAttribute('data-velmor-slot', String(host))
    return copies
  }

  function copyShadowRoot(shadow: ShadowRoot, copy: Element) {
    const host = ++hosts
    copy.setAttribute('data-velmor-host', String(host))
    styles.push(...rulesOf(shadow).map(rule => scopeRule(rule, host)))
    copy.append(...copyAll(shadow.childNodes, host))
  }

  const root = copyNode(document.documentElement, '')[0] as HTMLElement
  const style = inert.createElement('style')
  // The copy won't be the root of the image that it is drawn in.
  root.setAttribute('data-velmor-root', '')
  style.textContent = [...styles, standStill].join('\n').replaceAll(':root', '[data-velmor-root]')
  ;(root.querySelector('head') ?? root).prepend(style)
  return root
}

function freezeElement(element: Element, copy: HTMLElement) {
  // One attribute such as "@click" would make the whole picture invalid XML.
  for (const { name, namespaceURI } of [...copy.attributes])
    if (!namespaceURI && (!xmlName.test(name) || name === 'xmlns')) copy.removeAttribute(name)

  if (element.getAnimations().length) pinStyle(element, copy, animatedProperties)
  if (element.localName.includes('-')) pinStyle(element, copy, ['display', 'visibility'])
  if (element instanceof HTMLImageElement) embedPicture(element, copy)
  if (element instanceof HTMLOptionElement) copy.toggleAttribute('selected', element.selected)
  if (element instanceof HTMLInputElement) {
    if (element.type === 'checkbox' || element.type === 'radio') copy.toggleAttribute('checked', element.checked)
    else copy.setAttribute('value', element.value)
  }
}

function pinStyle(element: Element, copy: HTMLElement, properties: string[]) {
  const computed = getComputedStyle(element)
  for (const name of properties) copy.style.setProperty(name, computed.getPropertyValue(name), 'important')
}

/** A copy can't be scrolled, so the content of a scrolled box is moved instead. */
function keepScrollPosition(element: Element, copy: Element) {
  const { scrollLeft, scrollTop } = element
  if ((!scrollLeft && !scrollTop) || element === document.scrollingElement) return
  for (const child of copy.children as HTMLCollectionOf<HTMLElement>)
    child.style.setProperty('translate', `${-scrollLeft}px ${-scrollTop}px`)
}

function pixelsOf(canvas: HTMLCanvasElement) {
  try {
    return canvas.toDataURL()
  } catch {
    return null
  }
}

/** An SVG image loads nothing but data addresses. */
function embedPicture(picture: HTMLImageElement, copy: Element) {
  if (picture.currentSrc.startsWith('data:') || !picture.naturalWidth) return
  const canvas = document.createElement('canvas')
  canvas.width = picture.naturalWidth
  canvas.height = picture.naturalHeight
  canvas.getContext('2d')?.drawImage(picture, 0, 0)
  const pixels = pixelsOf(canvas)
  if (!pixels) return
  copy.setAttribute('src', pixels)
  copy.removeAttribute('srcset')
}

function copyCanvas(canvas: HTMLCanvasElement, inert: Document) {
  const picture = inert.createElement('img')
  const pixels = pixelsOf(canvas)
  if (pixels) picture.src = pixels
  picture.className = canvas.className
  picture.style.cssText = canvas.style.cssText
  // Rules for "canvas" no longer match, and a block that turned inline would move everything below it.
  pinStyle(canvas, picture, ['display', 'box-sizing', 'width', 'height'])
  return picture
}
