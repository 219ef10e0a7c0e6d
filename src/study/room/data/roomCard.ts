import { z } from 'zod'
import { avatarFieldSchema } from '@/avatar/data/avatar'
import { atLeastOne, count, counted, intOrNull, off, text, textOrNull } from '@/core/records/fields'
import { timerModes } from '../../data/records/preferences'
import { cheerCountsSchema, cheerKinds, isSpecialCheer, noCheers, type SpecialCheerKind } from './cheers'

const rankOrNull = atLeastOne.nullable().default(null)

/** What the student sees of one person in the room. */
export const roomCardSchema = z.object({
  presence_id: text,
  first_name: text,
  avatar: avatarFieldSchema,
  is_self: off,
  rank: intOrNull,
  today_seconds: counted,
  here: off,
  activity: z.enum(['focus', 'break', 'paused']).nullable().default(null),
  mode: z.enum(timerModes).nullable().default(null).catch(null),
  book_id: intOrNull,
  book_label: textOrNull,
  topic_label: textOrNull,
  ends_at: textOrNull,
  streak_days: counted,
  league_tier: count.max(3).nullable().default(null),
  league_newcomer: off,
  league_rank: rankOrNull,
  league_size: rankOrNull,
  days: z.array(z.object({ date: text, focus_seconds: counted })).default([]),
  podiums: counted,
  cheers: cheerCountsSchema.default(noCheers),
  my_cheer: z.enum(cheerKinds).nullable().default(null).catch(null),
  can_cheer: off,
  // A newer server may sell kinds that this version can't draw.
  specials: z
    .array(z.object({ kind: text, price: count }))
    .default([])
    .transform(offers => offers.filter((offer): offer is SpecialOffer => isSpecialCheer(offer.kind))),
  my_specials: z
    .array(text)
    .default([])
    .transform(kinds => kinds.filter(isSpecialCheer)),
  can_special: off,
  server_time: text,
})
export type RoomCard = z.infer<typeof roomCardSchema>

interface SpecialOffer {
  kind: SpecialCheerKind
  price: number
}
