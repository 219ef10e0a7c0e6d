import { createSerialQueue } from '@/core/serialQueue'

/**
 * Changes of the study data run one after another, so that each reads what the one before it left. A change must
 * not wait for another one that it starts itself.
 */
export const inTurn = createSerialQueue()
