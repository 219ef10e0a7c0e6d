import { z } from 'zod'

// These are the field schemas that the study records share. Fields that the server sends and receives are in
// snake_case, and those that only the device keeps are in camelCase. Days are Tehran dates such as 2026-03-21, clock
// times are HH:MM, and instants are ISO strings.

export const count = z.int().min(0)
export const counted = count.default(0)
export const atLeastOne = z.int().min(1)
export const text = z.string()
export const textOrNull = text.nullable().default(null)
export const intOrNull = z.int().nullable().default(null)
export const off = z.boolean().default(false)
export const on = z.boolean().default(true)
