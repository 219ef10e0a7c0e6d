import { createSerialQueue } from '@/core/serialQueue'
import { watchHearing } from '../records/timeOfChange'

const enqueue = createSerialQueue()

/**
 * Runs this window's changes to the study data one after another, so that each sees the result of the one before. A
 * change must not await another change that it queues itself, because that would deadlock.
 */
export const inTurn = <T>(change: () => T | Promise<T>) => enqueue(() => watchHearing(change))
