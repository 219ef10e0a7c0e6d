import { z } from 'zod'

// The counsellor's cards come from a language model, so a field may be missing or of another type. Each gets a usable
// value or drops its entry, and never the whole card.

/** Drops the entries that don't fit, and those beyond `most`. Anything but a list is an empty one. */
export const validItems = <Item extends z.ZodType>(item: Item, most = Number.POSITIVE_INFINITY) =>
  z
    .array(z.unknown())
    .catch([])
    .transform(list => list.flatMap(entry => item.safeParse(entry).data ?? []).slice(0, most) as z.output<Item>[])

export const filledText = z.string().trim().min(1)
export const dayKey = z.string().regex(/^\d{4}-\d{2}-\d{2}$/)
export const textOrNull = z.string().nullable().catch(null)
export const optionalText = z.string().optional().catch(undefined)
export const optionalNumber = z.number().optional().catch(undefined)
export const exactlyTrue = z.boolean().catch(false)
