import { useState } from 'react'
import { useSheetWhenFree } from '@/notices/useSheetWhenFree'
import type { HomeWidgetData } from '../data/widgetRecords'
import { readWidgetStatus } from '../homeWidget'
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
  useSheetWhenFree({
    isWaiting: active && !flow.open,
    event: widgetOfferEvent,
    async find() {
      const status = await readWidgetStatus()
      if (!status || !isWidgetOfferDue(status)) return null
      // The slides are prepared while the sheet waits.
      setIsDue(true)
      return status
    },
    show(status) {
      noteWidgetOfferShown()
      flow.show(status)
    },
  })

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
