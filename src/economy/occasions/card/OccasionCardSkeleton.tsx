import { z } from 'zod'
import { readStored } from '@/core/storage/localStore'
import { Skeleton } from '@/ui/indicators/Skeleton'

// This file is part of the first screen, so it reads the one field that it needs instead of importing the queries.
const storedEndSchema = z.object({ data: z.object({ occasion: z.object({ ends_at: z.string() }).nullable() }) })

function isOccasionStored() {
  const [own, asGuest] = ['me', 'public'].map(which => readStored(`velmor.occasion.${which}:v1`, storedEndSchema))
  const end = (own ?? asGuest)?.data.occasion?.ends_at
  return end !== undefined && Date.parse(end) > Date.now()
}

/** Keeps the card's place while its code loads, if the last answer had an occasion. */
export const OccasionCardSkeleton = () => isOccasionStored() && <Skeleton rounded="lg" className="h-44" />
