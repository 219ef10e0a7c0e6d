import { z } from 'zod'
import { avatarFieldSchema } from '@/avatar/data/avatar'
import { count, counted, off, text } from '@/core/records/fields'
import { cheerCountsSchema, cheerKinds } from './cheers'
import { readRoom, sendRoom } from './readRoom'

export const cheerResultSchema = z.object({
  kind: z.enum(cheerKinds),
  /** The other student's cheers of today, this one included. */
  cheers: cheerCountsSchema,
  price: counted,
  /** The sender's balance after a cheer that cost something. */
  afarin_balance: count.nullable().default(null),
})
export type CheerResult = z.infer<typeof cheerResultSchema>

const cheerInboxSchema = z.object({
  items: z
    .array(
      z.object({
        kind: z.enum(cheerKinds).catch('clap'),
        first_name: text,
        avatar: avatarFieldSchema,
        at: text,
        seen: off,
      }),
    )
    .default([]),
  unseen: counted,
})
export type CheerInbox = z.infer<typeof cheerInboxSchema>

export const fetchCheerInbox = () => readRoom(cheerInboxSchema, 'room/cheers')

export const markCheerInboxSeen = async () => cheerInboxSchema.parse(await sendRoom('POST', 'room/cheers/seen'))

/** Shows the inbox as seen before the server has answered. */
export const markInboxSeenLocally = (inbox: CheerInbox | undefined): CheerInbox | undefined =>
  inbox && { items: inbox.items.map(item => ({ ...item, seen: true })), unseen: 0 }
