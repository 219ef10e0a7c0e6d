/*
 * Connects the bottom bar to the app's state. It passes the navigation props through unchanged and
 * adds two derived ones: whether the bar is opaque, and the text of its badges.
 */
import { useIsNativeAndroid } from '@/core/android/platform'
import { toPersianDigits } from '@/core/format/persian'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useOpenTaskCount } from '@/study/timer/useOpenTaskCount'
import { useLowEffects } from '@/ui/env/signals'
import { NavBar, type NavProps } from './NavBar'

export function AppNavBar(props: NavProps) {
  const isNative = useIsNativeAndroid()
  const lowEffects = useLowEffects()
  const isTimerIdle = useStudyStore(state => state.timer.status === 'idle')
  const { open } = useOpenTaskCount()
  // The count shows only while another tab is open and the timer is idle. With 3 open tasks it's
  // `{ study: '۳' }`; with none, the empty object leaves out the badge.
  const badges = props.active !== 'study' && isTimerIdle && open > 0 ? { study: toPersianDigits(open) } : {}
  return <NavBar {...props} solid={isNative || lowEffects} badges={badges} />
}
