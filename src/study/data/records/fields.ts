import { z } from 'zod'

// The field schemas that the study records share. What the server sends and receives is in snake_case, what only the
// device keeps in camelCase. Days are keys like 2026-03-21 in Tehran, clock times are HH:MM, instants are ISO strings.

export const count = z.int().min(0)
export const counted = count.default(0)
export const atLeastOne = z.int().min(1)
export const text = z.string()
export const textOrNull = text.nullable().default(null)
export const intOrNull = z.int().nullable().default(null)
export const off = z.boolean().default(false)
export const on = z.boolean().default(true)
