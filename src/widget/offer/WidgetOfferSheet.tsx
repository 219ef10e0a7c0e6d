import { useEffect, useEffectEvent, useState } from 'react'
import { whenScreenIsFree } from '@/notices/whenScreenIsFree'
import type { HomeWidgetData } from '../data/widgetRecords'
import { readWidgetStatus, type WidgetStatus } from '../homeWidget'
import type { WidgetStreak } from '../plan/widgetVars'
import {
  endWidgetOffer,
  isWidgetOfferDue,
  noteWidgetOfferDeclined,
  noteWidgetOfferShown,
  widgetOfferEvent,
} from '../widgetOffer'
import { useWidgetPinFlow } from './useWidgetPinFlow'
import { WidgetOfferView } from './WidgetOfferView'
import { widgetSlides } from './widgetSlides'

interface WidgetOfferSheetProps {
  /** True while the home tab is visible and nothing covers it. */
  active: boolean
  board: HomeWidgetData | undefined
  days: WidgetStreak | null
  onAdded: () => void
}

/** Offers the widget at most once a day, until the student has added it or declined three times. */
export function WidgetOfferSheet({ active, board, days, onAdded }: WidgetOfferSheetProps) {
  const flow = useWidgetPinFlow('offer', () => {
    endWidgetOffer()
    onAdded()
  })
  const [isDue, setIsDue] = useState(false)
  const [requests, setRequests] = useState(0)

  useEffect(() => {
    const checkAgain = () => setRequests(count => count + 1)
    window.addEventListener(widgetOfferEvent, checkAgain)
    return () => window.removeEventListener(widgetOfferEvent, checkAgain)
  }, [])

  const show = useEffectEvent((status: WidgetStatus) => {
    noteWidgetOfferShown()
    flow.show(status)
  })
  const isWaiting = active && !flow.open
  useEffect(() => {
    if (!isWaiting) return
    let stop = () => {}
    let left = false
    void readWidgetStatus().then(status => {
      if (left || !status || !isWidgetOfferDue(status)) return
      setIsDue(true)
      stop = whenScreenIsFree(() => show(status))
    })
    return () => {
      left = true
      stop()
    }
  }, [isWaiting, requests])

  return (
    <WidgetOfferView
      open={flow.open}
      step={flow.step}
      slides={board && isDue ? widgetSlides(board, days) : []}
      gift={board?.gift}
      onAdd={flow.add}
      onClose={() => flow.close() && noteWidgetOfferDeclined()}
    />
  )
}
