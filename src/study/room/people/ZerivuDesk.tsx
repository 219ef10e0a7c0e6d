import { setTelemetryTag, trackEvent } from '@/core/telemetry/telemetry'
import { Card } from '@/ui/surfaces/Card'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { AskZerivuBar } from '@/zerivu/entry/AskZerivuBar'
import { useUpdateStudyContext } from '@/zerivu/entry/studyContext'
import { ZerivuMark } from '@/zerivu/entry/ZerivuMark'
import { ZerivuStarterGrid } from '@/zerivu/entry/ZerivuStarterGrid'
import { useStudyStore } from '../../data/store/studyStore'
import { deskQuestion, deskStarters } from './deskStarters'

interface ZerivuDeskProps {
  /** Opens the tutor with the text in its composer. */
  onAskDraft: (text: string) => void
}

/** The tutor's desk in the room. It asks about the book that the student's timer runs on. */
export function ZerivuDesk({ onAskDraft }: ZerivuDeskProps) {
  const bookId = useStudyStore(state => state.timer.bookId)
  const bookLabel = useStudyStore(state => state.timer.bookLabel)
  const topicLabel = useStudyStore(state => state.timer.topicLabel)
  const context = useUpdateStudyContext()

  function ask(draft: string, source: string) {
    if (bookId) context.mutate({ book_id: bookId })
    setTelemetryTag('room_desk', source)
    trackEvent('zerivu_from_room')
    onAskDraft(draft)
  }

  return (
    <section aria-label="میز dazo" className="flex flex-col gap-2.5">
      <SectionHeading mark={<ZerivuMark />}>dazo همیشه کنارته</SectionHeading>
      <Card className="flex flex-col gap-2.5">
        <AskZerivuBar label="از dazo بپرس" onClick={() => ask('', 'desk')}>
          <span className="min-w-0 truncate text-[13px] text-faint">{deskQuestion(topicLabel, bookLabel)}</span>
        </AskZerivuBar>
        <ZerivuStarterGrid
          starts={deskStarters(topicLabel).map(({ draft, ...starter }) => ({
            ...starter,
            onClick: () => ask(draft, starter.id),
          }))}
        />
      </Card>
    </section>
  )
}
