import { toPersianDigits } from '@/core/format/persian'
import type { SourceItem } from '../answer/sources'
import type { FigureRef } from './figureRecords'

/** What an unnamed figure is called. */
const anyFigure = 'شکل کتاب'

const digits = '[0-9۰-۹٠-٩]+'
const numberAtStart = new RegExp(`^\\s*شکل\\s*(${digits}(?:\\s*[-–‐/.]\\s*${digits})*)`)

/** Returns the number that a caption begins with, as "شکل ۲-۳", or null. */
export function figureNumberLabel(caption: string): string | null {
  const number = numberAtStart.exec(caption)?.[1]
  return number ? `شکل ${toPersianDigits(number.replace(/\s/g, ''))}` : null
}

/** Returns the caption without its number. */
export function figureCaptionText(caption: string): string {
  const number = numberAtStart.exec(caption)?.[0] ?? ''
  const rest = number && caption.slice(number.length).replace(/^[-ـ–:.،\s]+/, '')
  return rest.trim() || caption.trim() || anyFigure
}

const longestAltText = 90

/** Returns what a screen reader says instead of the picture. */
export function figureAltText({ caption, description }: Pick<FigureRef, 'caption' | 'description'>): string {
  if (caption) return caption
  const sentence = description.split(/(?<=[.!؟?])\s/)[0]!.trim()
  if (sentence.length <= longestAltText) return sentence || anyFigure
  return `${sentence.slice(0, longestAltText)}…`
}

/** Returns the shape of a figure's frame. Pictures that are very tall or very wide stand in a calmer one. */
export const figureAspect = (aspect: number | null) =>
  aspect !== null && Number.isFinite(aspect) && aspect > 0 ? Math.min(2.2, Math.max(0.75, aspect)) : 4 / 3

/** The figure as a place in its book, which can be opened like the other sources of an answer. */
export const figureAsSource = ({ id, title, resourceId, page, filePage }: FigureRef): SourceItem => ({
  id: `figure:${id}`,
  kind: 'book',
  title,
  page,
  startMs: null,
  resourceId,
  filePage,
})
