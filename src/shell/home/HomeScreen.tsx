import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { lateComponent } from '@/core/launch/lateComponent'
import { useAfarinBalance } from '@/economy/afarinBalance'
import { HeaderWalletPills } from '@/economy/widgets/HeaderWalletPills'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useStreakWeek } from '@/study/room/streak/useStreakWeek'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { PageBody } from '@/ui/surfaces/PageBody'
import { AskCardSkeleton } from './ask/AskCardSkeleton'
import { HomeLineGreeting } from './greeting/HomeLineGreeting'
import { useHomeLineInput } from './greeting/useHomeLineInput'
import { HomeLearningPath } from './HomeLearningPath'
import css from './home.module.css'
import { homeCards } from './homeCards'
import type { HomeScreenProps } from './homeProps'
import { PlanSection } from './plan/PlanSection'
import { ContinueCardSkeleton } from './reading/ContinueCardSkeleton'
import { ShelfRailSkeleton } from './shelf/ShelfRailSkeleton'
import { TodayCard } from './today/TodayCard'
import { useHomeBooks } from './useHomeBooks'

// These cards are left out of the first screen's script. They load while the splash is fading out.
const AskZerivuCard = lateComponent(() => import('./ask/AskZerivuCard').then(file => file.AskZerivuCard), {
  when: 'start',
  StandIn: AskCardSkeleton,
})
const HomeWeekCard = lateComponent(() => import('./week/HomeWeekCard').then(file => file.HomeWeekCard), {
  when: 'start',
  StandIn: () => <Skeleton rounded="lg" className="h-38.75" />,
})
const HomeMainCard = lateComponent(() => import('./reading/HomeMainCard').then(file => file.HomeMainCard), {
  when: 'start',
  StandIn: () => <ContinueCardSkeleton />,
})
const HomeRails = lateComponent(() => import('./shelf/HomeRails').then(file => file.HomeRails), {
  when: 'start',
  StandIn: ({ own }) => own.stage !== 'fresh' && <ShelfRailSkeleton />,
})

/** The home tab shows today's goal and where the student can continue. */
export function HomeScreen(props: HomeScreenProps) {
  const { books, booksLoading, todayFocusSeconds, reading, onAskDraft, onOpenFocus, onOpenRoom, onOpenPlanner } = props
  const own = useHomeBooks(books, booksLoading)
  const hasToday = useFeatureFlag('daily_loop')
  const isTimerOn = useStudyStore(state => state.timer.status !== 'idle')
  const week = useStreakWeek(todayFocusSeconds)
  const afarin = useAfarinBalance()
  const lineInput = useHomeLineInput(own.shelfBooks, own.gradeLabel)
  const isFresh = own.stage === 'fresh'
  const { Occasion, Room, KnowMe } = homeCards

  return (
    <PageBody className={css.home}>
      <HomeLineGreeting
        input={lineInput}
        isInputReady={!own.gradeBooksPending && own.stage !== 'unknown'}
        onAsk={onAskDraft}
      >
        <div className="relative">
          <HeaderWalletPills afarinBalance={afarin} />
          {/* The tour highlights this box, which leaves out the space kept for the pills' animations. */}
          <span
            className="pointer-events-none absolute inset-x-0 top-3 bottom-5.5 rounded-3xl"
            {...coachAttr('home.stats')}
          />
        </div>
      </HomeLineGreeting>
      <div className={css.flow}>
        <div className={css.column}>
          {Occasion && <Occasion {...props} />}
          {!isFresh && onAskDraft && <AskZerivuCard onOpen={onAskDraft} />}
          {hasToday && (
            <div {...coachAttr('home.today')}>
              <TodayCard week={week} onOpenFocus={onOpenFocus} onOpenRoom={onOpenRoom} />
            </div>
          )}
          {!isFresh && onOpenPlanner && <PlanSection {...props} onOpenPlanner={onOpenPlanner} />}
          {!isFresh && Room && <Room {...props} />}
          {!isFresh && isTimerOn && <HomeWeekCard week={week} streakChip={!hasToday} onOpenFocus={onOpenFocus} />}
        </div>
        <div className={css.column}>
          {reading && (
            <div {...coachAttr('home.main')}>
              <HomeMainCard own={own} {...reading} />
            </div>
          )}
          <HomeLearningPath {...props} own={own} everFocused={week.everFocused} />
          {reading && <HomeRails own={own} books={books} {...reading} onOpenHandout={props.onOpenHandout} />}
          {!isFresh && KnowMe && <KnowMe {...props} />}
        </div>
      </div>
    </PageBody>
  )
}
