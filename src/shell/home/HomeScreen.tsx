import { useState } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'
import { useAfarinBalance } from '@/economy/afarinBalance'
import { OccasionCardSkeleton } from '@/economy/occasions/card/OccasionCardSkeleton'
import type { WalletSheetName } from '@/economy/sheets/appWalletSheet'
import { HeaderWalletPills } from '@/economy/widgets/HeaderWalletPills'
import { LearningPathSkeleton } from '@/guides/path/LearningPathSkeleton'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useStreakWeek } from '@/study/room/streak/useStreakWeek'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { PageBody } from '@/ui/surfaces/PageBody'
import { SteadyParts } from '@/ui/surfaces/SteadyParts'
import { AskCardSkeleton } from './ask/AskCardSkeleton'
import { HomeLineGreeting } from './greeting/HomeLineGreeting'
import { useHomeLineInput } from './greeting/useHomeLineInput'
import css from './home.module.css'
import type { HomeScreenProps } from './homeProps'
import { PlanSection } from './plan/PlanSection'
import { ContinueCardSkeleton } from './reading/ContinueCardSkeleton'
import { ShelfRailSkeleton } from './shelf/ShelfRailSkeleton'
import { TodayCard } from './today/TodayCard'
import { useHomeBooks } from './useHomeBooks'

// These cards are left out of the first screen's script. They load while the splash is fading out.
const OccasionHomeCard = lateComponent(
  () => import('@/economy/occasions/card/OccasionHomeCard').then(file => file.OccasionHomeCard),
  { when: 'start', StandIn: OccasionCardSkeleton },
)
const AskZerivuCard = lateComponent(() => import('./ask/AskZerivuCard').then(file => file.AskZerivuCard), {
  when: 'start',
  StandIn: AskCardSkeleton,
})
const HomeWeekCard = lateComponent(() => import('./week/HomeWeekCard').then(file => file.HomeWeekCard), {
  when: 'start',
  // The fixed height keeps the card's place, so the cards below move less when it arrives. With
  // Tailwind's default step of 4 pixels, 38.75 makes 155 pixels.
  StandIn: () => <Skeleton rounded="lg" className="h-38.75" />,
})
const HomeRoomSection = lateComponent(() => import('./room/HomeRoomSection').then(file => file.HomeRoomSection), {
  when: 'start',
  StandIn: () => <Skeleton rounded="lg" className="h-53" />,
})
const HomeMainCard = lateComponent(() => import('./reading/HomeMainCard').then(file => file.HomeMainCard), {
  when: 'start',
  StandIn: () => <ContinueCardSkeleton />,
})
const HomeLearningPath = lateComponent(() => import('./HomeLearningPath').then(file => file.HomeLearningPath), {
  when: 'start',
  StandIn: () => <LearningPathSkeleton />,
})
const HomeRails = lateComponent(() => import('./shelf/HomeRails').then(file => file.HomeRails), {
  when: 'start',
  StandIn: ({ own }) => own.stage !== 'fresh' && <ShelfRailSkeleton />,
})
const KnowMeCards = lateComponent(() => import('@/zerivu/memory/knowMe/KnowMeCards').then(file => file.KnowMeCards), {
  when: 'start',
})
const WalletSheets = lateComponent(() => import('@/economy/sheets/WalletSheets').then(file => file.WalletSheets), {
  when: 'start',
})

/** The home tab shows today's goal and where the student can continue. */
export function HomeScreen(props: HomeScreenProps) {
  const { books, booksLoading, todayFocusSeconds, onAskDraft, onOpenFocus, onOpenRoom } = props
  const { onOpenBook, onContinue, onGoLibrary, onExplore } = props
  const reading = { onOpenBook, onContinue, onGoLibrary, onExplore }
  // `own` is passed whole to the main card, the learning path and the rails, so they judge the
  // student by the same stage and books.
  const own = useHomeBooks(books, booksLoading)
  // The flag also affects the week card: when the today card is hidden, `streakChip` is true, so
  // the week card is told to show the streak instead.
  const hasToday = useFeatureFlag('daily_loop')
  // Selects a boolean instead of the timer itself, so the value changes just when the timer leaves
  // or returns to idle.
  const isTimerOn = useStudyStore(state => state.timer.status !== 'idle')
  const week = useStreakWeek(todayFocusSeconds)
  const afarin = useAfarinBalance()
  const [walletSheet, setWalletSheet] = useState<WalletSheetName | null>(null)
  // The greeting may use this input once the grade's books are no longer pending and the stage is
  // known. `isMissing` also lets it through, because a stage that stayed unknown would otherwise
  // hold the line back for good.
  const lineInput = useHomeLineInput(own.shelfBooks, own.gradeLabel)
  // An unknown stage doesn't count as fresh, so the cards for returning students are drawn until
  // the stage proves to be fresh.
  const isFresh = own.stage === 'fresh'
  // Asks for the sheets' code and sets the name without waiting for it, so the choice is already
  // stored when the code arrives. Null means that no sheet is open.
  const openWallet = (sheet: WalletSheetName) => {
    void WalletSheets.load()
    setWalletSheet(sheet)
  }

  // The wallet sheets have their own error boundary outside the columns, so an error while drawing
  // them doesn't take the cards down.
  return (
    <PageBody className={css.home}>
      <HomeLineGreeting
        input={lineInput}
        isInputReady={!own.gradeBooksPending && (own.stage !== 'unknown' || own.isMissing)}
        onAsk={onAskDraft}
      >
        <div className="relative">
          <HeaderWalletPills afarinBalance={afarin} onOpen={openWallet} />
          {/* The tour highlights this box, which leaves out the space kept for the pills' animations. */}
          <span
            className="pointer-events-none absolute inset-x-0 top-3 bottom-5.5 rounded-3xl"
            {...coachAttr('home.stats')}
          />
        </div>
      </HomeLineGreeting>
      <div className={css.flow}>
        <div className={css.column}>
          <SteadyParts place="home_card">
            <OccasionHomeCard onOpen={props.onOpenOccasion} />
            {!isFresh && <AskZerivuCard onOpen={onAskDraft} />}
            {hasToday && (
              <div {...coachAttr('home.today')}>
                <TodayCard week={week} onOpenFocus={onOpenFocus} onOpenRoom={onOpenRoom} />
              </div>
            )}
            {!isFresh && <PlanSection {...props} />}
            {!isFresh && <HomeRoomSection onOpenRoom={onOpenRoom} />}
            {!isFresh && isTimerOn && <HomeWeekCard week={week} streakChip={!hasToday} onOpenFocus={onOpenFocus} />}
          </SteadyParts>
        </div>
        <div className={css.column}>
          <SteadyParts place="home_card">
            <div {...coachAttr('home.main')}>
              <HomeMainCard own={own} {...reading} />
            </div>
            <HomeLearningPath {...props} own={own} everFocused={week.everFocused} />
            <HomeRails own={own} books={books} {...reading} onOpenHandout={props.onOpenHandout} />
            {!isFresh && <KnowMeCards place="home" />}
          </SteadyParts>
        </div>
      </div>
      <ErrorBoundary place="home_wallet">
        <WalletSheets
          sheet={walletSheet}
          onClose={() => setWalletSheet(null)}
          onAsk={() => onAskDraft('')}
          source="home"
        />
      </ErrorBoundary>
    </PageBody>
  )
}
