/*
 * Reviews one week: a summary of its days, the share of each subject, books that were left out,
 * and a way to ask the counsel for the next week. The figures are derived on each render from the
 * planner data, the shelf and the stored sessions, and nothing is kept here. While data is still
 * awaited, the summary gives way to a placeholder, but only if there is nothing studied or planned
 * to show yet. Planning a book or picking a day is handed to the planner context or the caller.
 */
import { useShelfStore } from '@/books/store/shelf'
import { trackEvent } from '@/core/telemetry/telemetry'
import { bookRefOf } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { addDays, weekDaysOf } from '../../data/days/calendar'
import { useStudyStore } from '../../data/store/studyStore'
import { AwaitedPlan } from '../AwaitedPlan'
import { CardHead, cardButtonLook } from '../CardHead'
import { CounselPrice } from '../CounselPrice'
import { subjectMinutes } from '../data/studyLog'
import { catalogBookLabel, type PlannerData } from '../data/usePlannerData'
import { usePlanner } from '../plannerContext'
import { SubScreenHeader } from '../SubScreenHeader'
import { SubjectBars } from './SubjectBars'
import { WeekSummaryCard } from './WeekSummaryCard'
import { neglectedBooks, wasStudiedElsewhere, weekFigures } from './weekFigures'

/**
 * Limits the subjects and the neglected books separately. With 9 subjects the first 6 get bars,
 * and those are measured against the largest of the 6.
 */
const mostShown = 6

interface WeekScreenProps {
  /** Any day of the week to review. */
  day: string
  data: PlannerData
  onPickDay: (day: string) => void
}

/**
 * `counsel` may be missing from the context, and then the button for planning the next week isn't
 * drawn.
 */
export function WeekScreen({ day, data, onPickDay }: WeekScreenProps) {
  const { counsel, setMode, openEditor } = usePlanner()
  const shelf = useShelfStore(state => state.ids)
  const sessions = useStudyStore(state => state.sessions)
  const { today } = data
  const week = weekDaysOf(day)
  // The days are compared as texts, so their keys must sort in the order of the dates. A week that
  // lies wholly ahead leaves this list empty.
  const daysSoFar = week.filter(other => other <= today)
  // The summary needs all days of the week, also the coming ones, while the subjects below are
  // taken from the days so far.
  const figures = weekFigures(week, data)
  const subjects = subjectMinutes(data.log, daysSoFar, data.bookLabel)
  // Rounds of other devices have no subject here, so without own ones the list is unknown, and not empty. A new device
  // doesn't even know yet whether there were any.
  const showsSubjects = subjects.length > 0 || (!data.awaited && figures.studied === 0)
  // Calling a book neglected takes full knowledge of the week. While data is awaited, or when
  // rounds were done elsewhere, the book may have been studied without a trace here, so none is
  // named.
  const neglected =
    data.awaited || wasStudiedElsewhere(data.log, daysSoFar)
      ? []
      : neglectedBooks(shelf, data.catalogue, sessions, week[0]!)

  // Opens the editor with a suggestion of one round. The day is counted from today and not from
  // the week on screen, so a book missed in an old week is still planned for tomorrow.
  function planSubject(book: CatalogBook) {
    trackEvent('planner_neglected_add')
    // The colon lets `splitTaskTitle` show the book as the head and the work as the rest, as long
    // as the label isn't too long for a head.
    const title = `${catalogBookLabel(book)}: مرور و تست`
    openEditor({ prefill: { title, bookRef: bookRefOf(book), rounds: 1, day: addDays(today, 1) } })
  }

  return (
    <>
      <SubScreenHeader title="مرور هفته" line="مطالعه و برنامه، روز به روز" onBack={() => setMode('days')} />
      {data.awaited && !figures.studied && !figures.total ? (
        <AwaitedPlan state={data.awaited} />
      ) : (
        <WeekSummaryCard figures={figures} today={today} onPickDay={onPickDay} />
      )}
      {(showsSubjects || neglected.length > 0) && (
        <Card pad="lg" className="flex flex-col gap-3">
          <h3 className="font-extrabold text-[14px] text-ink">سهم هر درس</h3>
          {showsSubjects && (
            <SubjectBars
              subjects={subjects.slice(0, mostShown)}
              emptyText="دور تمرکزی که به یه کتاب وصل باشه، اینجا سهم همون درس رو نشون می‌ده."
            />
          )}
          {neglected.length > 0 && <NeglectedBooks books={neglected.slice(0, mostShown)} onPlan={planSubject} />}
        </Card>
      )}
      {counsel && (
        <button
          type="button"
          className={cardButtonLook}
          onClick={() => counsel.ask('برنامهٔ هفتهٔ بعدم رو از روی همین هفته بچین؛ درس‌هایی که جا موندن رو هم بذار.')}
        >
          <CardHead
            icon={<Icon name="cal" size={18} />}
            tone="ember"
            title="هفتهٔ بعد رو با مشاور بچین"
            line="از روی همین هفته، کارهای عقب‌افتاده و درس‌هایی که جا موندن"
          >
            <CounselPrice price={counsel.price} />
          </CardHead>
        </button>
      )}
    </>
  )
}

/**
 * Each book is a button that passes itself to `onPlan`. The caller has to leave this box out when
 * there are no books, since its heading is drawn regardless.
 */
function NeglectedBooks({ books, onPlan }: { books: CatalogBook[]; onPlan: (book: CatalogBook) => void }) {
  return (
    <div className="flex flex-col gap-2.5 rounded-vm-lg bg-ember/10 p-3">
      <h4 className="flex items-center gap-1.5 font-extrabold text-[12.5px] text-ember-text">
        <Icon name="warn" size={15} />
        این هفته سراغ این‌ها نرفتی
      </h4>
      <div className="flex flex-wrap gap-1.5">
        {books.map(book => (
          <Button
            key={book.id}
            size="sm"
            variant="secondary"
            pill
            className="text-[12.5px]"
            icon={<Icon name="plus" size={13} strokeWidth={2.6} />}
            onClick={() => onPlan(book)}
          >
            {catalogBookLabel(book)}
          </Button>
        ))}
      </div>
      <p className="text-[11.5px] text-mut">بزن تا برای فردا یه کار کوتاه ازش بچینی.</p>
    </div>
  )
}
