import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { useAfarinBalance } from '@/economy/afarinBalance'
import { HeaderWalletPills } from '@/economy/widgets/HeaderWalletPills'
import { setLibraryTab } from '@/library/libraryTab'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useStreakWeek } from '@/study/room/streak/useStreakWeek'
import { coachAttr } from '@/ui/activity/coachTarget'
import { PageBody } from '@/ui/surfaces/PageBody'
import type { TabProps } from '../screenActions'
import { HomeLineGreeting } from './greeting/HomeLineGreeting'
import { useHomeLineInput } from './greeting/useHomeLineInput'
import css from './home.module.css'
import { homeCards } from './homeCards'
import { ContinueCardSkeleton } from './reading/ContinueCardSkeleton'
import { FirstBookHero } from './reading/FirstBookHero'
import { ContinueReadingCard, FirstBookStartCard } from './reading/HomeMainCard'
import { ShelfRail } from './ShelfRail'
import { ShelfRailSkeleton } from './ShelfRailSkeleton'
import { TodayCard } from './today/TodayCard'
import { useHomeBooks } from './useHomeBooks'
import { HomeWeekCard } from './week/HomeWeekCard'

/** What the student sees first: what today asks for, and where to go on. */
export function HomeScreen(props: TabProps['home']) {
  const { books, booksLoading, todayFocusSeconds, reading, onOpenFocus, onOpenRoom } = props
  const { stage, lastRead, hasRead, shelfBooks, booksPending, gradeBooksPending, gradeBooks, gradeLabel } =
    useHomeBooks(books, booksLoading)
  const hasToday = useFeatureFlag('daily_loop')
  const isTimerOn = useStudyStore(state => state.timer.status !== 'idle')
  const week = useStreakWeek(todayFocusSeconds)
  const afarin = useAfarinBalance()
  const lineInput = useHomeLineInput(shelfBooks, gradeLabel)

  const explore = () => {
    setLibraryTab('explore')
    reading?.onGoLibrary()
  }
  const [firstBook] = shelfBooks
  const isStarted = stage === 'started'
  const { Occasion, Ask, Plan, Room, LearningPath, GradeHandouts, KnowMe } = homeCards

  return (
    <PageBody className={css.home}>
      <HomeLineGreeting
        input={lineInput}
        isInputReady={!gradeBooksPending && stage !== 'unknown'}
        onAsk={Ask && props.onAskDraft}
      >
        <div className="relative">
          <HeaderWalletPills afarinBalance={afarin} />
          {/* The pills, without the room that their changes take. */}
          <span
            className="pointer-events-none absolute inset-x-0 top-3 bottom-5.5 rounded-3xl"
            {...coachAttr('home.stats')}
          />
        </div>
      </HomeLineGreeting>
      <div className={css.flow}>
        {Occasion && <Occasion {...props} />}
        {isStarted && Ask && <Ask {...props} />}
        {hasToday && (
          <div {...coachAttr('home.today')}>
            <TodayCard week={week} onOpenFocus={onOpenFocus} onOpenRoom={onOpenRoom} />
          </div>
        )}
        {isStarted && Plan && <Plan {...props} />}
        {isStarted && Room && <Room {...props} />}
        {stage !== 'fresh' && isTimerOn && (
          <HomeWeekCard week={week} streakChip={!hasToday} onOpenFocus={onOpenFocus} />
        )}
        {reading && (
          <div className={css.books} {...coachAttr('home.main')}>
            {stage === 'fresh' ? (
              <FirstBookHero
                gradeBooks={gradeBooks}
                gradeLabel={gradeLabel}
                loading={gradeBooksPending}
                onPick={explore}
              />
            ) : lastRead ? (
              <ContinueReadingCard last={lastRead} onContinue={reading.onContinue} />
            ) : firstBook ? (
              <FirstBookStartCard book={firstBook} onOpen={() => reading.onOpenBook(firstBook)} />
            ) : (
              <ContinueCardSkeleton label={hasRead ? 'ادامهٔ مطالعه' : undefined} />
            )}
          </div>
        )}
        {LearningPath && <LearningPath {...props} />}
        {reading && firstBook && (
          <div className={css.books}>
            <ShelfRail
              books={shelfBooks}
              onOpenBook={reading.onOpenBook}
              onGoLibrary={reading.onGoLibrary}
              onAddBook={explore}
            />
          </div>
        )}
        {reading && !firstBook && (stage === 'unknown' || (isStarted && booksPending)) && (
          <div className={css.books}>
            <ShelfRailSkeleton onGoLibrary={reading.onGoLibrary} />
          </div>
        )}
        {GradeHandouts && (
          <div className={css.books}>
            <GradeHandouts {...props} />
          </div>
        )}
        {isStarted && KnowMe && <KnowMe {...props} />}
      </div>
    </PageBody>
  )
}
