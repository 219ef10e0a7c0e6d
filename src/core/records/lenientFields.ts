import { z } from 'zod'
import { validItems } from './validItems'

// Fields for records that must not be lost to a single bad value, such as those that a language model writes. A value
// that is missing or of another type counts as none.

export const lenientText = z.string().catch('')
export const lenientTextOrNull = z.string().nullable().catch(null)
export const lenientOptionalText = z.string().optional().catch(undefined)

export const lenientNumber = z.number().catch(0)
export const lenientNumberOrNull = z.number().nullable().catch(null)
export const lenientOptionalNumber = z.number().optional().catch(undefined)
export const lenientCount = z.int().min(0).catch(0)

export const lenientFlag = z.boolean().catch(false)

/** A list that keeps only the items that fit, and at most so many. */
export const lenientItems = <Item extends z.ZodType>(item: Item, most = Number.POSITIVE_INFINITY) =>
  z
    .array(z.unknown())
    .catch([])
    .transform(items => validItems(item, items).slice(0, most))
