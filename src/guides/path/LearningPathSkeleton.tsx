import { z } from 'zod'
import { readStored } from '@/core/storage/localStore'
import { Skeleton } from '@/ui/indicators/Skeleton'

// This file is part of the first screen, so it reads the one field that it needs instead of importing the store.
const storedPathSchema = z.object({ state: z.object({ graduatedAt: z.number().nullable() }) })

const isGraduated = () => (readStored('velmor.learn.v1', storedPathSchema)?.state.graduatedAt ?? null) !== null

/** Keeps the checklist's place while its code loads. The checklist is about as high whatever is ticked. */
export const LearningPathSkeleton = () => !isGraduated() && <Skeleton rounded="lg" className="h-106.5" />
