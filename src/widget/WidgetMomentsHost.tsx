import { useEffect, useEffectEvent, useState } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { useNavStack } from '@/core/nav/navStack'
import { useStreakStatus } from '@/study/room/streak/useStreakStatus'
import { useHomeWidgetData } from './data/homeWidgetQuery'
import { useWidgetGiftClaim } from './offer/useWidgetGiftClaim'
import { WidgetOfferSheet } from './offer/WidgetOfferSheet'
import { useHomeWidgetSync } from './plan/useHomeWidgetSync'
import { useWidgetTap } from './tap/useWidgetTap'

const WidgetMoment = lateComponent(() => import('./tap/WidgetMoment').then(file => file.WidgetMoment), { when: 'use' })

const nav = useNavStack.getState

function openWidgetLink(link: string) {
  const { returnTo, openFocus, openStudyCrowd, openAi, setTab } = nav()
  if (link === 'focus') returnTo('focus') || openFocus()
  else if (link === 'room') returnTo('studyCrowd') || openStudyCrowd()
  else if (link === 'zerivu') returnTo('ai') || openAi(null)
  else setTab('home')
}

/** Keeps the phone's home-screen widget up to date, follows the taps on it, and offers it to a student who has none. */
export function WidgetMomentsHost({ active }: { active: boolean }) {
  const streak = useStreakStatus()
  useHomeWidgetSync(streak)
  const data = useHomeWidgetData()
  const claimGift = useWidgetGiftClaim(data)
  const { moment, go, dismiss } = useWidgetTap(data?.designs, streak)

  // It stays mounted after the first moment, so that it can fade out.
  const [hasMoment, setHasMoment] = useState(false)
  if (moment && !hasMoment) setHasMoment(true)

  const follow = (link: string) => {
    dismiss()
    openWidgetLink(link)
  }
  const followAtOnce = useEffectEvent(follow)
  useEffect(() => {
    if (go) followAtOnce(go)
  }, [go])

  return (
    <>
      {hasMoment && <WidgetMoment moment={moment} onDone={follow} />}
      <WidgetOfferSheet active={active} board={data} days={streak} onAdded={claimGift} />
    </>
  )
}
