import { clamp } from '@/core/clamp'
import type { FrameRect } from '../frame/frameProtocol'
import { freezeDocument } from './freezeDocument'

const transparent = 'rgba(0, 0, 0, 0)'

/** Returns a part of the view as the data address of a PNG. It rejects if the page can't be drawn. */
export async function captureView({ x, y, w, h }: FrameRect) {
  const left = clamp(x, 0, innerWidth)
  const top = clamp(y, 0, innerHeight)
  const width = Math.max(1, Math.round(Math.min(w, innerWidth - left)))
  const height = Math.max(1, Math.round(Math.min(h, innerHeight - top)))
  const ratio = Math.min(devicePixelRatio || 1, 2)

  const view = document.createElement('img')
  await new Promise((resolve, reject) => {
    view.onload = resolve
    view.onerror = reject
    view.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(viewAsSvg())}`
  })

  const canvas = document.createElement('canvas')
  canvas.width = width * ratio
  canvas.height = height * ratio
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The canvas has no drawing context.')
  const { backgroundColor } = getComputedStyle(document.body ?? document.documentElement)
  context.fillStyle = backgroundColor === transparent ? '#ffffff' : backgroundColor
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(view, left, top, width, height, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/png')
}

/** A page can't take a screenshot of itself, but the browser does draw HTML that stands inside an SVG image. */
function viewAsSvg() {
  const root = document.documentElement
  const height = Math.max(innerHeight, root.scrollHeight, document.body?.scrollHeight ?? 0)
  // A scrollbar takes its width from the page. With that width added, the copy's lines would break elsewhere.
  const width = visualViewport?.width ?? innerWidth
  const { fontSize } = getComputedStyle(root)
  const copy = freezeDocument()
  copy.style.setProperty('font-size', fontSize, 'important')
  // The page's rules for its own drawings also match our svg element, and would shift the picture. And in the image,
  // "rem" refers to that element, so it needs the root's font size.
  const style = ['all: initial', `width: ${innerWidth}px`, `height: ${innerHeight}px`, `font-size: ${fontSize}`]
    .map(declaration => `${declaration} !important`)
    .join('; ')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${innerWidth}" height="${innerHeight}"
    viewBox="0 0 ${innerWidth} ${innerHeight}" style="${style}">
    <foreignObject x="${leftGutter(innerWidth - width) - scrollX}" y="${-scrollY}" width="${width}" height="${height}" overflow="visible"
    >${new XMLSerializer().serializeToString(copy)}</foreignObject></svg>`
}

/** Some browsers put the scrollbar of a right-to-left frame on the left, where it pushes the page aside. */
function leftGutter(scrollbarWidth: number) {
  const root = document.documentElement
  const isRightToLeft = getComputedStyle(document.body ?? root).direction === 'rtl'
  return isRightToLeft && root.getBoundingClientRect().left + scrollX > scrollbarWidth / 2 ? scrollbarWidth : 0
}
