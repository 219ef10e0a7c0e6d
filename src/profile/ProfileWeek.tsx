/*
 * Shows the streak of this week in a card and opens the freeze sheet over it. The card and the
 * sheet are fed from the same week, so their freeze data agree.
 */
import { useState } from 'react'
import { useEconomyConfig } from '@/economy/economyConfig'
import { useStudyStore } from '@/study/data/store/studyStore'
import { IceSheet } from '@/study/room/ice/IceSheet'
import { useStreakWeek } from '@/study/room/streak/useStreakWeek'
import { StreakWeekCard } from '@/study/room/streak/week/StreakWeekCard'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Card } from '@/ui/surfaces/Card'
import { ProfileSection } from './ProfileSection'

interface ProfileWeekProps {
  /** Today's focus minutes, as the app knows them. */
  todayMinutes: number
  onOpenFocus: () => void
}

export function ProfileWeek({ todayMinutes, onOpenFocus }: ProfileWeekProps) {
  // The hook is given seconds: 25 minutes become 1500.
  const week = useStreakWeek(60 * todayMinutes)
  const { ways } = useEconomyConfig()
  const flameMinutes = useStudyStore(state => state.rules.min_reward_minutes)
  const [isIceOpen, setIsIceOpen] = useState(false)
  // If the config has no such way to earn afarin, the card gets a reward of 0.
  const weekly = ways.find(({ rule, currency }) => rule === 'streak_7' && currency === 'afarin')

  return (
    <ProfileSection id="profile-week" title="این هفته">
      <Card {...coachAttr('profile.week')}>
        <StreakWeekCard
          week={week}
          streakReward={weekly?.amount ?? 0}
          flameMinutes={flameMinutes}
          onOpenFocus={onOpenFocus}
          onOpenFreeze={() => setIsIceOpen(true)}
        />
      </Card>
      <IceSheet
        open={isIceOpen}
        freeze={week.freeze}
        onClose={() => setIsIceOpen(false)}
        onOpenFocus={() => {
          // The sheet's state lives here, so it has to be closed here; otherwise it would stay
          // open for as long as this section is mounted.
          setIsIceOpen(false)
          onOpenFocus()
        }}
      />
    </ProfileSection>
  )
}
