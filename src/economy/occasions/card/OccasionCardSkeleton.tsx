import { z } from 'zod'
import { readStored } from '@/core/storage/localStore'
import { Skeleton } from '@/ui/indicators/Skeleton'

// This file is part of the first screen, so it reads the one field that it needs instead of importing the queries.
const storedEndSchema = z.object({ data: z.object({ occasion: z.object({ ends_at: z.string() }) }) })

function isOccasionStored() {
  const stored = readStored('velmor.occasion.me:v1', storedEndSchema)
  return stored !== null && Date.parse(stored.data.occasion.ends_at) > Date.now()
}

/** Keeps the card's place while its code loads, if the last answer had an occasion. */
export const OccasionCardSkeleton = () => isOccasionStored() && <Skeleton rounded="lg" className="h-44" />
