import { useEffect, useState } from 'react'
import { onAppResume } from '@/core/android/appLifecycle'
import type { WidgetDesign } from '../data/widgetRecords'
import { consumeWidgetTap } from '../homeWidget'
import type { WidgetStreak } from '../plan/widgetVars'
import { readWidgetTap } from './widgetTap'

/** How long a tap waits for the designs and the streak, without which it can't be shown. */
const patienceMs = 4000

/** Follows the taps on the widget that opened the app. */
export function useWidgetTap(designs: readonly WidgetDesign[] | undefined, streak: WidgetStreak | null) {
  const [tapped, setTapped] = useState<string | null>(null)
  useEffect(() => {
    const take = () => void consumeWidgetTap().then(id => id !== null && setTapped(id))
    take()
    return onAppResume(take)
  }, [])

  const isKnown = designs !== undefined && streak !== null
  const { go, moment } = readWidgetTap(tapped, designs, streak)
  const isLost = tapped !== null && !go && !moment
  useEffect(() => {
    if (!isLost || !tapped) return
    const timer = setTimeout(() => setTapped(null), isKnown ? 0 : patienceMs)
    return () => clearTimeout(timer)
  }, [isLost, isKnown, tapped])

  return { tapped, go, moment, dismiss: () => setTapped(null) }
}
