import { z } from 'zod'

// The reading record: how often each page was read, how many rounds of each lesson are finished, and where the student
// is. Pages are those of the file; a volume is named by its resource id, and '' stands for a book without volumes.

/** From a page or a lesson to how often it was read. What was never read has no entry. */
export type ReadCounts = Readonly<Record<string, number>>

const counted = z.record(z.string(), z.unknown()).transform(entries => {
  const counts: Record<string, number> = {}
  for (const [key, value] of Object.entries(entries)) {
    const count = typeof value === 'number' ? Math.round(value) : 0
    if (count > 0) counts[key] = count
  }
  return counts
})
const isPage = (key: string) => Number.isFinite(Number(key))

/** Finished rounds by lesson. */
export const roundsSchema = counted
/** Counts by page. */
export const pageCountsSchema = counted.transform(
  counts => Object.fromEntries(Object.entries(counts).filter(([page]) => isPage(page))) as Record<string, number>,
)

const changes = z.record(z.string(), z.number().min(0)).default({})
const furthest = z.record(z.string(), z.number()).default({})

/** Where the student is: the page last opened, and the furthest one in each volume. */
export const positionChangeSchema = z.object({ volume: z.string(), page: z.int().min(1), furthest })
export type PositionChange = z.output<typeof positionChangeSchema>

/** A change as it is sent to the server: the new values, not the differences. 0 removes the entry. */
export const readingChangeSchema = z.object({
  book_ref: z.string().min(1),
  volume: z.string(),
  pages: changes,
  rounds: changes,
  position: positionChangeSchema.optional(),
})
export type ReadingChange = z.output<typeof readingChangeSchema>
