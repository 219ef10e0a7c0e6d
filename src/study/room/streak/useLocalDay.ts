import { useSyncExternalStore } from 'react'
import { subscribeMinuteChange } from '@/core/time/boundaries'
import { localMidnight } from './streakDays'

const startOfToday = () => localMidnight(Date.now())

/** The midnight that began today, by the device's own clock and zone; its user is drawn again at the next one. */
export const useLocalDay = () => useSyncExternalStore(subscribeMinuteChange, startOfToday, startOfToday)
