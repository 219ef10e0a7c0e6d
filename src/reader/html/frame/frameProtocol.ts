import { z } from 'zod'
import type { NoteColor } from '../../state/noteColors'
import { frameSource, frameLimits as limits } from './frameLimits'

export const pngAddressStart = 'data:image/png;base64,'

const text = (longest: number) => z.string().max(longest)
const id = text(limits.id)
const rect = z.object({ x: z.number(), y: z.number(), w: z.number().min(0), h: z.number().min(0) })
const anchor = z.object({
  quote: text(limits.quote),
  prefix: text(limits.context),
  suffix: text(limits.context),
  start: z.int().min(0),
})

const frameMessage = z.discriminatedUnion('type', [
  z.object({ type: z.literal('ready'), title: text(limits.title) }),
  z.object({ type: z.literal('selection'), text: text(limits.quote), rect: rect.nullable() }),
  z.object({ type: z.literal('marked'), id, anchor }),
  z.object({ type: z.literal('mark-too-long') }),
  z.object({ type: z.literal('mark-tap'), id, rect }),
  z.object({ type: z.literal('applied'), missing: z.array(id).max(limits.missingIds) }),
  z.object({ type: z.literal('found'), count: z.int().min(0), index: z.int().min(-1) }),
  z.object({ type: z.literal('link'), href: text(limits.href) }),
  z.object({ type: z.literal('leaving') }),
  z.object({ type: z.literal('captured'), dataUrl: text(limits.dataUrl).startsWith(pngAddressStart) }),
  z.object({ type: z.literal('capture-failed') }),
  z.object({
    type: z.literal('storage'),
    changes: z.record(text(limits.storageKey), text(limits.storageValue).nullable()),
  }),
])

export type FrameMessage = z.infer<typeof frameMessage>

/** A box in the frame's viewport, in CSS pixels. */
export type FrameRect = z.infer<typeof rect>

/** Ties a mark to the document's text by its quote, the text around it, and the offset that it had when it was made. */
export type TextAnchor = z.infer<typeof anchor>

export interface MarkLook {
  color: NoteColor
  style: 'highlight' | 'underline'
}

export interface FrameMark extends MarkLook {
  id: string
  anchor: TextAnchor
}

export type FrameCommand =
  | ({ type: 'mark'; id: string } & MarkLook)
  | { type: 'apply-marks'; marks: FrameMark[] }
  | { type: 'remove-mark' | 'scroll-to-mark'; id: string }
  | { type: 'find'; query: string }
  | { type: 'find-step'; dir: number }
  | { type: 'find-clear' | 'clear-selection' }
  | { type: 'text-scale'; scale: number }
  | { type: 'capture'; rect: FrameRect }
  | { type: 'mode'; mode: string }

export type PageStorage = Record<string, string>
export type StorageChanges = Record<string, string | null>

/** How a script of the frame reaches the host. */
export interface FrameLink {
  channel: string
  parentOrigin: string
}

export interface AgentConfig extends FrameLink {
  colors: Record<NoteColor, { fill: string; line: string }>
}

export interface ShimConfig extends FrameLink {
  items: PageStorage
}

/**
 * Returns the message if it is a well-formed one of this channel, and null otherwise. The channel only tells one
 * document from the next. The page's own scripts can read it, so a message that passes may still be forged.
 */
export function readFrameMessage(data: unknown, channel: string): FrameMessage | null {
  const envelope = data as { source?: unknown; channel?: unknown } | null | undefined
  if (envelope?.source !== frameSource || envelope.channel !== channel) return null
  return frameMessage.safeParse(data).data ?? null
}
