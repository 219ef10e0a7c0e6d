import { clamp } from '@/core/clamp'
import { toHexByte } from './fillTemplate'

/** A text or a bar that the widget draws itself, over the picture. Lengths are in the stage's CSS pixels. */
export interface WidgetSlot {
  name: string
  kind: 'clock' | 'progress' | 'text'
  /** The layer that it belongs to, or an empty text. */
  layer: string
  x: number
  y: number
  w: number
  h: number
  size: number
  weight: number
  /** Colours are #AARRGGBB. */
  color: string
  anchor: string
  lines: number
  lineHeight: number
  bg: string | null
  radius: number
  padX: number
  padY: number
  border: number
  borderColor: string | null
  /** How wide a text with a background may grow. */
  maxW: number
  text: string
  many: string
  solo: string
  /** The colour of a bar's filled part. */
  fill: string | null
  long: number
}

const defaultColor = '#FF10151C'
/** The line height "normal", as a share of the font size. */
const normalLineHeight = 1.2

export function readWidgetSlot(element: HTMLElement, stage: HTMLElement): WidgetSlot {
  const { dataset, parentElement, firstElementChild } = element
  const name = dataset.slot ?? ''
  const style = getComputedStyle(element)
  const box = element.getBoundingClientRect()
  const origin = stage.getBoundingClientRect()
  const opacity = opacityWithin(element, stage)
  const colorOf = (color: string) => toArgbHex(color, opacity)

  const size = Number.parseFloat(style.fontSize)
  const border = Number.parseFloat(style.borderTopWidth) || 0
  const bg = colorOf(style.backgroundColor)
  const text = element.textContent?.trim() ?? ''
  return {
    name,
    kind: name === 'clock' || name === 'progress' ? name : 'text',
    layer: element.closest<HTMLElement>('[data-layer]')?.dataset.layer ?? '',
    x: tenths(box.left - origin.left),
    y: tenths(box.top - origin.top),
    w: tenths(box.width),
    h: tenths(box.height),
    size: tenths(size),
    weight: Number(style.fontWeight) || 700,
    color: colorOf(style.color) ?? defaultColor,
    anchor: dataset.anchor ?? (style.textAlign === 'center' ? 'center' : 'right'),
    lines: Math.max(1, Number(dataset.lines) || 1),
    lineHeight: tenths(Number.parseFloat(style.lineHeight) || size * normalLineHeight),
    bg,
    radius: tenths(Number.parseFloat(style.borderTopRightRadius) || 0),
    padX: tenths(Number.parseFloat(style.paddingRight) || 0),
    padY: tenths(Number.parseFloat(style.paddingTop) || 0),
    border: tenths(border),
    borderColor: border > 0 ? colorOf(style.borderTopColor) : null,
    maxW: tenths(bg && parentElement ? Math.max(box.width, innerWidthOf(parentElement)) : box.width),
    text: dataset.text ?? text,
    many: dataset.textMany ?? dataset.text ?? text,
    solo: dataset.textSolo ?? dataset.text ?? '',
    fill:
      name === 'progress' && firstElementChild ? colorOf(getComputedStyle(firstElementChild).backgroundColor) : null,
    long: Number(dataset.long) || 1,
  }
}

const tenths = (value: number) => Math.round(value * 10) / 10

function innerWidthOf(element: HTMLElement) {
  const { paddingLeft, paddingRight } = getComputedStyle(element)
  const padding = (Number.parseFloat(paddingLeft) || 0) + (Number.parseFloat(paddingRight) || 0)
  return element.getBoundingClientRect().width - padding
}

/** Opacity isn't inherited, but it acts on everything inside an element. */
function opacityWithin(element: HTMLElement, stage: HTMLElement) {
  let opacity = 1
  for (let each: HTMLElement | null = element; each && each !== stage; each = each.parentElement) {
    opacity *= Number(getComputedStyle(each).opacity)
  }
  return opacity
}

/** Turns rgb() or rgba() into #AARRGGBB. Returns null for what can't be seen, and for any other notation. */
export function toArgbHex(color: string, factor = 1): string | null {
  const [red, green, blue, alpha = 1] =
    /^rgba?\(([^)]+)\)$/
      .exec(color.trim())?.[1]
      ?.match(/[\d.]+/g)
      ?.map(Number) ?? []
  if (red === undefined || green === undefined || blue === undefined) return null
  const seen = Math.round(255 * clamp(alpha * factor))
  return seen === 0 ? null : `#${[seen, red, green, blue].map(toHexByte).join('')}`
}
