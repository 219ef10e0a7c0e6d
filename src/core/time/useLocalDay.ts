import { useSyncExternalStore } from 'react'
import { subscribeMinuteChange } from './boundaries'
import { localMidnight } from './localDays'

const startOfToday = () => localMidnight(Date.now())

/**
 * Returns the midnight that began today by the device's own clock and zone, and re-renders the component at the next
 * one.
 */
export const useLocalDay = () => useSyncExternalStore(subscribeMinuteChange, startOfToday, startOfToday)
