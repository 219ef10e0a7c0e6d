import type { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { toDeviceTimes } from './deviceTimes'

/** Fetches what a room screen shows. It gives up early, because most of these queries are repeated soon anyway. */
export const readRoom = async <Schema extends z.ZodType>(schema: Schema, path: string): Promise<z.output<Schema>> =>
  schema.parse(toDeviceTimes(await apiFetch(`/api/v1/study/${path}`, { timeoutMs: 10_000 })))

/** A lost call has to end soon too: until then its buttons are locked. */
export const sendRoom = async (method: 'POST' | 'PATCH' | 'DELETE', path: string, body?: object, timeoutMs = 20_000) =>
  toDeviceTimes(await apiFetch(`/api/v1/study/${path}`, { method, body, timeoutMs }))
