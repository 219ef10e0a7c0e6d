/*
 * Renders one large button that offers the counsellor on the home screen. The followed exam, if
 * there is one, goes through counselOffer, which turns it into a title, a line and a request. The
 * first two are shown, and the third goes to onOpen on a tap. The card keeps no state of its own,
 * so its texts follow the exam data and the economy config.
 */
import { toPersianDigits } from '@/core/format/persian'
import { useEconomyConfig } from '@/economy/economyConfig'
import { defaultCosts } from '@/economy/economyRecords'
import { ExamPlanArt } from '@/exams/ExamPlanArt'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { counselOffer } from './counselOffer'
import { useFollowedExam } from './useFollowedExam'

export function CounselHomeCard({ examOn, onOpen }: { examOn: boolean; onOpen: (request: string) => void }) {
  // With ??, the default price is used only if the config has no counsel entry; a configured cost
  // of 0 is kept.
  const cost = useEconomyConfig().costs.counsel ?? defaultCosts.counsel
  // Without an exam this is null, and counselOffer then gives its general texts, so the card has
  // something to offer before any exam is known.
  const exam = useFollowedExam(examOn)
  const { title, line, request } = counselOffer(exam)
  // Being behind changes both the texts and the outline: the thicker ember ring comes together
  // with the catch-up request. A null exam takes the plain ring.
  return (
    <button
      type="button"
      onClick={() => onOpen(request)}
      className={mergeClassNames(
        'press-98 flex h-40 flex-col justify-between rounded-vm-xl bg-surf p-3.5 text-start',
        'bg-radial-[ellipse_90%_100%_at_100%_0%] from-ember/14 to-70% to-transparent',
        exam?.isBehind ? 'inset-ring-[1.5px] inset-ring-ember/55' : 'inset-ring inset-ring-line',
      )}
    >
      <span className="flex items-center gap-3">
        <ExamPlanArt size={50} />
        <span className="min-w-0 flex-1">
          <span className="block font-bold text-[11px] text-ember-text">مشاور تحصیلی dazo</span>
          <span className="block truncate font-black text-[15px] text-ink">{title}</span>
          <span className="line-clamp-2 text-[12px] text-mut leading-relaxed">{line}</span>
        </span>
      </span>
      <span className="flex w-full items-center justify-between gap-2 whitespace-nowrap">
        <span className="flex h-7 items-center gap-1 rounded-full bg-ink/6 px-2.5 font-bold text-[11px] text-mut">
          <Icon name="bolt" size={13} className="text-ember-text" />
          <span className="label-middle">هر پیام {toPersianDigits(cost)} ولمور</span>
        </span>
        <span className="flex h-9 items-center gap-1 rounded-full bg-grad-ember ps-3.5 pe-2.5 font-extrabold text-[12.5px] text-on-brand shadow-vm-ember">
          <span className="label-middle">با مشاور حرف بزن</span>
          <Icon name="fwd" size={14} strokeWidth={2.6} />
        </span>
      </span>
    </button>
  )
}
