import { useState } from 'react'
import { formatPersianDayMonth } from '@/core/format/times'
import { dayMs } from '@/core/time/durations'
import { useEconomyConfig } from './economyConfig'
import { expiryDaysSetting, expiryDaysText } from './expiryTexts'

interface LotExpiry {
  /** How long a gift stays valid. */
  keeps: string | null
  /** The day until which a gift received now stays valid. */
  until: string | null
}

/** Both texts are null for a source whose gifts don't expire. */
export function useLotExpiry(source: string): LotExpiry {
  const { settings } = useEconomyConfig()
  const [receivedAt] = useState(Date.now)
  const days = expiryDaysSetting(settings, source)
  return {
    keeps: expiryDaysText(settings, source),
    until: days > 0 ? formatPersianDayMonth(receivedAt + days * dayMs) : null,
  }
}
