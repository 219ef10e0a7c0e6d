import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { onAppResume } from '@/core/android/appLifecycle'
import { useStreakStatus } from '@/study/room/streak/useStreakStatus'
import { useScreenActive } from '@/ui/env/screenActive'
import { useHomeWidgetData } from '../data/homeWidgetQuery'
import { isHomeWidgetAvailable, readWidgetStatus, type WidgetStatus } from '../homeWidget'
import { useWidgetGiftClaim } from './useWidgetGiftClaim'
import { useWidgetPinFlow } from './useWidgetPinFlow'
import { WidgetOfferView } from './WidgetOfferView'
import { WidgetRow } from './WidgetRow'
import { widgetSlides } from './widgetSlides'

/** The profile tab's way to the widget. It renders nothing outside the Android app. */
export const WidgetProfileRow = ({ leading }: { leading: ReactNode }) =>
  isHomeWidgetAvailable() ? <OpenableRow leading={leading} /> : null

function OpenableRow({ leading }: { leading: ReactNode }) {
  const data = useHomeWidgetData()
  const streak = useStreakStatus()
  const claimGift = useWidgetGiftClaim(data)
  const [status, readAgain] = useWidgetStatus()
  const flow = useWidgetPinFlow('profile', () => {
    readAgain()
    claimGift()
  })
  const [wasOpened, setWasOpened] = useState(false)

  const gift = data?.gift
  const open = () => {
    if (!status) return
    setWasOpened(true)
    flow.show(status)
  }
  return (
    <>
      <WidgetRow
        leading={leading}
        installed={status?.installed ?? null}
        offer={status && gift && !gift.claimed ? Math.max(0, gift.amount) : 0}
        onClick={open}
      />
      <WidgetOfferView
        open={flow.open}
        step={flow.step}
        slides={data && wasOpened ? widgetSlides(data, streak) : []}
        gift={gift}
        onAdd={flow.add}
        onClose={flow.close}
      />
    </>
  )
}

/** Returns what the launcher says of the widget, as of when the tab or the app was last opened. */
function useWidgetStatus() {
  const [status, setStatus] = useState<WidgetStatus | null>(null)
  const isShown = useScreenActive()
  const read = () => void readWidgetStatus().then(answer => answer && setStatus(answer))
  const readNow = useEffectEvent(read)
  useEffect(() => {
    if (!isShown) return
    readNow()
    return onAppResume(() => readNow())
  }, [isShown])
  return [status, read] as const
}
