import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { validItems } from '@/core/records/validItems'
import { rewardItemSchema } from '@/core/session/records'
import { type GuideMark, type GuideMarks, guideMarkSchema, guideTourSchema } from './guideRecords'

export const wireMarkSchema = guideMarkSchema.extend({ key: z.string(), at: z.iso.datetime() })
export type WireMark = z.infer<typeof wireMarkSchema>

const marksSchema = z
  .array(wireMarkSchema.pick({ key: true, version: true, state: true, at: true }))
  .default([])
  .transform((marks): GuideMarks => Object.fromEntries(marks.map(({ key, ...mark }) => [key, fromWireMark(mark)])))

export const fromWireMark = (mark: Omit<WireMark, 'key'>): GuideMark => ({ ...mark, at: Date.parse(mark.at) })

export const toWireMark = (key: string, { at, reached, total, ...mark }: GuideMark): WireMark => ({
  key,
  ...mark,
  at: new Date(at).toISOString(),
  ...(total ? { reached, total } : {}),
})

export const guideSchema = z.object({
  marks: marksSchema,
  // Tours are parsed one by one, so that a tour this version of the app can't show doesn't invalidate the others.
  tours: z.array(z.unknown()).default([]).transform(readTours),
})

export function readTours(tours: unknown[]) {
  return validItems(guideTourSchema, tours)
}

export const sentMarksSchema = z.object({ marks: marksSchema, rewards: z.array(rewardItemSchema).default([]) })

export const requestGuide = async () => guideSchema.parse(await apiFetch('/api/v1/me/guide'))

export async function sendGuideMarks(marks: [key: string, mark: GuideMark][]) {
  const body = { marks: marks.map(([key, mark]) => toWireMark(key, mark)) }
  return sentMarksSchema.parse(await apiFetch('/api/v1/me/guide/marks', { method: 'PUT', body }))
}
