import { z } from 'zod'

// The fields of which records are made. One that is missing gets its default, if it has one, but a value of another type
// fails the whole record. Where a record must survive that, it takes its fields from lenientFields.ts.
//
// Fields that the server sends and receives are in snake_case, and those that only the device keeps are in camelCase.
// Days are Tehran dates such as 2026-03-21, clock times are HH:MM, and instants are ISO strings.

export const text = z.string()
export const textOrEmpty = text.default('')
export const textOrNull = text.nullable().default(null)
export const texts = z.array(text).default([])

export const numberOrZero = z.number().default(0)
export const numberOrNull = z.number().nullable().default(null)

/** A whole number, which may be below 0. */
export const int = z.int()
export const intOrZero = int.default(0)
export const intOrNull = int.nullable().default(null)

export const count = int.min(0)
export const counted = count.default(0)
export const atLeastOne = int.min(1)

export const off = z.boolean().default(false)
export const on = z.boolean().default(true)
