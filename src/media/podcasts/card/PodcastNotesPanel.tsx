/*
 * Lists what is worth keeping from a podcast: key points, a question and printed page numbers.
 * Each part appears just when it has content, so notes without points can still show their
 * question, and sources without notes still show their pages. The question keeps its own state for
 * whether the answer was asked for.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import type { Podcast } from '../data/podcastRecords'

/** The podcast's key points, a question for the student, and the pages that it was made from. */
export function PodcastNotesPanel({ notes, sources }: Pick<Podcast, 'notes' | 'sources'>) {
  // Several sources may share a page. Pages 12, 12 and 14 become 12 and 14, in the order in which
  // they first appear.
  const pages = [...new Set(sources.map(source => source.page_printed))]
  if (!notes && !pages.length) return null
  return (
    <div className="flex flex-col gap-3.5 text-[13px] text-ink leading-[1.9]">
      {notes && notes.points.length > 0 && (
        <section>
          <h4 className="font-extrabold text-[12px] text-violet">نکته‌های کلیدی</h4>
          <ul className="mt-1 list-disc space-y-1 ps-4.5 marker:text-violet">
            {notes.points.map(point => (
              <li key={point}>{point}</li>
            ))}
          </ul>
        </section>
      )}
      {notes?.question && <Question question={notes.question} answer={notes.answer} />}
      {pages.length > 0 && (
        <p className="flex items-start gap-1.5 text-[12px] text-mut">
          <Icon name="book" size={15} className="mt-1 shrink-0" />
          {`از کتابت: ${pages.map(page => `صفحهٔ ${toPersianDigits(page)}`).join('، ')}`}
        </p>
      )}
    </div>
  )
}

function Question({ question, answer }: { question: string; answer: string }) {
  // Nothing sets this back to false, but closing the panel unmounts it, so the answer is hidden
  // again at the next opening. With an empty answer, neither the button nor the answer is
  // rendered.
  const [isAnswered, setIsAnswered] = useState(false)
  return (
    <section className="rounded-vm-md bg-violet-quiet p-3">
      <h4 className="flex items-center gap-1.5 font-extrabold text-[12px] text-violet">
        <Icon name="help" size={15} />
        سؤال برای تو
      </h4>
      <p className="mt-1 font-bold">{question}</p>
      {answer &&
        (isAnswered ? (
          <m.p initial={{ opacity: 0, y: 4 }} animate={{ opacity: 1, y: 0 }} className="mt-1 text-mut">
            {answer}
          </m.p>
        ) : (
          <button
            type="button"
            onClick={() => setIsAnswered(true)}
            className="mt-1 -mb-1 py-1.5 font-extrabold text-[12px] text-violet"
          >
            اول خودت فکر کن، بعد جوابش رو ببین
          </button>
        ))}
    </section>
  )
}
