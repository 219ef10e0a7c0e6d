import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'

const storageKey = 'velmor-crowd-tab:v1'
const crowdTabSchema = z.object({
  tab: z.enum(['all', 'group']).catch('all'),
  groupId: z.string().nullable().catch(null),
})

/** The part of the study room that the student chose last: everybody, or a group. */
export type CrowdTab = z.infer<typeof crowdTabSchema>

export const readCrowdTab = (): CrowdTab => readStored(storageKey, crowdTabSchema) ?? { tab: 'all', groupId: null }

export const writeCrowdTab = (tab: CrowdTab) => writeStored(storageKey, tab)
