/*
 * Lays out the widgets of one counsel message as a column, with forms first, then music, then
 * links to places. The strip sorts the items and passes its other props on unchanged; `Widget`
 * then picks a component by the item's type and connects it to the matching callback. Music and
 * places also report an event when they are used.
 */
import { trackEvent } from '@/core/telemetry/telemetry'
import { FocusMusicCard } from '@/media/music/controls/FocusMusicCard'
import type { TutorPlace } from '../../entry/tutorProps'
import type { CounselWidget } from '../counselWidgets'
import { CounselIntakeForm } from './CounselIntakeForm'
import { CounselPlaceWidget } from './CounselPlaceWidget'
import type { FormPicks } from './formPicks'
import { ReportCheckForm } from './ReportCheckForm'

interface CounselWidgetStripProps {
  items: readonly CounselWidget[]
  messageId: string
  /** The widgets belong to the last message. */
  live: boolean
  /** An answer is being received. */
  busy: boolean
  /** Says what a message costs. */
  price: string
  onOpenPlace: (place: TutorPlace) => void
  onAskPodcast: () => void
  onIntakeSent: (answers: FormPicks) => void
  onReportCheckSent: (text: string, picks: FormPicks) => void
}

/**
 * Lower ranks come first. The two kinds of form share a rank, so between them the order of the
 * message stands. The type demands a rank for each kind of widget.
 */
const ranks: Record<CounselWidget['type'], number> = { intake: 0, 'report-check': 0, music: 1, app: 2 }

export function CounselWidgetStrip({ items, ...rest }: CounselWidgetStripProps) {
  // Sorts a copy, since `sort` works in place and `items` belongs to the caller. Equal ranks keep
  // their order: app, music, intake becomes intake, music, app. The keys below are places in this
  // sorted list, so a form that is added later shifts the keys of what follows it.
  const sorted = [...items].sort((a, b) => ranks[a.type] - ranks[b.type])
  return (
    <div className="flex flex-col gap-3">
      {sorted.map((item, place) => (
        <div key={place} data-stagger>
          <Widget item={item} {...rest} />
        </div>
      ))}
    </div>
  )
}

function Widget({ item, ...props }: Omit<CounselWidgetStripProps, 'items'> & { item: CounselWidget }) {
  const { messageId, live, busy, price, onOpenPlace, onAskPodcast, onIntakeSent, onReportCheckSent } = props
  // What both forms need, whichever it is. The callbacks stay out because each form has its own.
  const form = { messageId, live, busy, price }
  // The type narrows the item, so each case can read fields that the other kinds don't have.
  switch (item.type) {
    case 'intake':
      return <CounselIntakeForm {...form} questions={item.questions} sent={item.sent} onSent={onIntakeSent} />
    case 'report-check':
      return <ReportCheckForm {...form} view={item} onSend={onReportCheckSent} />
    case 'music':
      return (
        <FocusMusicCard
          mood={item.mood}
          why={item.why ?? ''}
          onPlay={() => trackEvent('ai_music_play')}
          onAskPodcast={onAskPodcast}
        />
      )
    case 'app':
      return (
        <CounselPlaceWidget
          target={item.target}
          why={item.why}
          onOpen={() => {
            // Tracked before the caller opens the place. The day and the exam go along with the
            // target here, as the widget is given neither of them.
            trackEvent('ai_widget_open')
            onOpenPlace({ target: item.target, day: item.day, examId: item.examId })
          }}
        />
      )
  }
}
