import { createSerialQueue } from '@/core/serialQueue'

/**
 * Runs this window's changes to the study data one after another, so that each sees the result of the one before. A
 * change must not await another change that it queues itself, because that would deadlock.
 */
export const inTurn = createSerialQueue()
