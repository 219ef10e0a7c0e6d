import { type NoteColor, noteColors } from './noteColors'
import type { StyleControl, StyledToolId } from './readerTools'

export const strokeWidths = [2, 4, 6, 10]
export const fontSizes = [12, 14, 18, 24]

export interface ToolStyle {
  color: NoteColor
  /** Null leaves a shape or a text box unfilled. */
  fill: NoteColor | null
  strokeWidth: number
  fontSize: number
}

/** The properties of an annotation that decide how it looks. */
export interface MarkLook {
  color?: string
  strokeColor?: string
  fontColor?: string
  backgroundColor?: string
  strokeWidth?: number
  fontSize?: number
  opacity?: number
}

/** Returns the look of a new mark. In a shape or a text box, the annotation's `color` is its fill. */
export function toolDefaults(tool: StyledToolId, style: ToolStyle): MarkLook {
  const { strokeWidth, fontSize } = style
  const color = noteColors[style.color].value
  const fill = style.fill ? noteColors[style.fill].value : 'transparent'
  switch (tool) {
    case 'highlight':
      return { color, strokeColor: color, opacity: 0.4 }
    case 'underline':
    case 'squiggly':
    case 'strikeout':
      return { color, strokeColor: color, opacity: 1 }
    case 'ink':
      return { color, strokeColor: color, strokeWidth, opacity: 1 }
    case 'inkHighlighter':
      return { color, strokeColor: color, strokeWidth: Math.max(10, 3 * strokeWidth), opacity: 0.4 }
    case 'square':
    case 'circle':
    case 'polygon':
      return { color: fill, strokeColor: color, strokeWidth, opacity: 1 }
    case 'line':
    case 'lineArrow':
    case 'polyline':
      return { color: 'transparent', strokeColor: color, strokeWidth, opacity: 1 }
    case 'freeText':
      return { fontColor: color, color: fill, backgroundColor: fill, fontSize, opacity: 1 }
    case 'freeTextCallout':
      return { fontColor: color, strokeColor: color, color: fill, fontSize, strokeWidth, opacity: 1 }
  }
}

type Restyling = Partial<Record<StyleControl, (keyof MarkLook)[]>>

const textMark: Restyling = { color: ['color', 'strokeColor'] }
const pen: Restyling = { color: ['strokeColor', 'color'], width: ['strokeWidth'] }
const openShape: Restyling = { color: ['strokeColor'], width: ['strokeWidth'] }
const closedShape: Restyling = { ...openShape, fill: ['color'] }

/** The properties that each control rewrites on an existing mark. */
const restyleMap: Record<StyledToolId, Restyling> = {
  highlight: textMark,
  underline: textMark,
  squiggly: textMark,
  strikeout: textMark,
  ink: pen,
  inkHighlighter: pen,
  square: closedShape,
  circle: closedShape,
  polygon: closedShape,
  line: openShape,
  lineArrow: openShape,
  polyline: openShape,
  freeText: { color: ['fontColor'], fill: ['color', 'backgroundColor'], fontSize: ['fontSize'] },
  freeTextCallout: { ...closedShape, color: ['fontColor', 'strokeColor'], fontSize: ['fontSize'] },
}

const styleFields = { color: 'color', fill: 'fill', width: 'strokeWidth', fontSize: 'fontSize' } as const

export const changedControls = (before: ToolStyle, after: ToolStyle) =>
  (Object.keys(styleFields) as StyleControl[]).filter(
    control => before[styleFields[control]] !== after[styleFields[control]],
  )

/** Returns the properties of a mark that the changed controls alter, or null if it looks that way already. */
export function restylePatch(tool: StyledToolId, mark: MarkLook, style: ToolStyle, changed: StyleControl[]) {
  const wanted = toolDefaults(tool, style)
  const changes = changed
    .flatMap(control => restyleMap[tool][control] ?? [])
    .filter(key => String(wanted[key]).toLowerCase() !== String(mark[key]).toLowerCase())
    .map(key => [key, wanted[key]])
  return changes.length > 0 ? (Object.fromEntries(changes) as MarkLook) : null
}
