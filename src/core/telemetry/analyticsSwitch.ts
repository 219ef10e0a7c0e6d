import { readText, removeStored, writeText } from '../storage/localStore'

// The student's own switch for usage analytics. It belongs to the student, so a sign-out switches analytics on again.

const offKey = 'velmor.analytics.off'

export const isAnalyticsEnabled = () => readText(offKey) !== '1'

export function storeAnalyticsSwitch(isOn: boolean) {
  if (isOn) removeStored(offKey)
  else writeText(offKey, '1')
}
