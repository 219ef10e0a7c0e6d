import type { CatalogBook } from '@/library/data/libraryRecords'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import effects from '@/ui/motion/effects.module.css'
import { Card } from '@/ui/surfaces/Card'
import { relativeDayLabel } from '../../data/days/calendar'
import { CardHead, cardButtonLook } from '../CardHead'
import { usePlanner } from '../plannerContext'
import type { PlanSuggestion } from '../planSuggestions'
import { useStartSuggestions } from './useStartSuggestions'

/** Returns the action that asks the counsellor to plan the day, if it is available and the day is not past. */
function useDayCounsel(day: string, today: string) {
  const { counsel } = usePlanner()
  if (!counsel || day < today) return undefined
  const request =
    day === today
      ? 'امروز چی بخونم؟ از روی کارهای عقب‌افتاده و وقتم برنامه بچین.'
      : `برنامهٔ ${relativeDayLabel(day, today)} رو بچین.`
  return () => counsel.ask(request)
}

interface EmptyDayProps {
  day: string
  today: string
  catalogue: readonly CatalogBook[]
}

export function EmptyDay({ day, today, catalogue }: EmptyDayProps) {
  const { openEditor } = usePlanner()
  const onAsk = useDayCounsel(day, today)
  const actions = { onAdd: () => openEditor({ prefill: { day } }), onAsk }
  const label = relativeDayLabel(day, today)
  return (
    <>
      {onAsk && <DayCounselButton onAsk={onAsk} />}
      {day === today ? (
        <EmptyToday today={today} catalogue={catalogue} {...actions} />
      ) : (
        <Card className="flex flex-col items-center gap-3 py-8 text-center">
          <Icon name="cal" size={28} className="text-faint" />
          <h2 className="font-extrabold text-[14px] text-mut">
            {day < today ? `${label} چیزی ثبت نشده` : `برای ${label} چیزی نچیدی`}
          </h2>
          {day > today && <PlanButtons addText="یه کار براش بچین" {...actions} />}
        </Card>
      )}
    </>
  )
}

interface PlanActions {
  onAdd: () => void
  onAsk?: () => void
}

const entrance = (order: number, className: string) => ({
  className: mergeClassNames(effects.in, className),
  style: { animationDelay: `${60 * order}ms` },
})

function EmptyToday({ today, catalogue, ...actions }: Omit<EmptyDayProps, 'day'> & PlanActions) {
  const suggestions = useStartSuggestions(catalogue)
  return (
    <Card pad="lg" className="flex flex-col gap-2 pt-6">
      <div {...entrance(0, 'flex flex-col items-center text-center')}>
        <span className="relative mb-3 grid size-14 place-items-center rounded-vm-lg bg-brand-quiet text-brand-text">
          <Icon name="list" size={26} />
          <span className="absolute -end-1.5 -bottom-1.5 rounded-full bg-brand p-1 text-on-brand ring-3 ring-surf">
            <Icon name="plus" size={12} strokeWidth={3.2} />
          </span>
        </span>
        <h2 className="font-black text-[17px] text-ink">امروز چی می‌خونی؟</h2>
        <p className="mt-1 max-w-75 text-pretty text-[12.5px] text-mut leading-[1.9]">
          یه کار مشخص با هدفش؛ مثلاً «گفتار ۲ زیست، ۲ دور، ۴۰ تست». زمان هر دور برای همون کتاب ثبت می‌شه.
        </p>
      </div>
      <div {...entrance(1, 'py-2')}>
        <PlanButtons addText="کار تازه بنویس" {...actions} />
      </div>
      {suggestions.length > 0 && (
        <p {...entrance(2, 'text-center text-[11.5px] text-faint')}>یا یکی از این‌ها را بردار</p>
      )}
      {suggestions.map((suggestion, index) => (
        <div key={suggestion.key} {...entrance(3 + index, 'grid')}>
          <SuggestionButton suggestion={suggestion} day={today} />
        </div>
      ))}
    </Card>
  )
}

const PlanButtons = ({ addText, onAdd, onAsk }: PlanActions & { addText: string }) => (
  <div className="flex flex-wrap justify-center gap-2">
    <Button pill className="text-[14px]" icon={<Icon name="plus" size={16} strokeWidth={2.6} />} onClick={onAdd}>
      {addText}
    </Button>
    {onAsk && (
      <Button pill isFinal variant="secondary" className="text-[14px]" icon={<SparkIcon size={17} />} onClick={onAsk}>
        با dazo بچین
      </Button>
    )}
  </div>
)

function SuggestionButton({ suggestion, day }: { suggestion: PlanSuggestion; day: string }) {
  const { openEditor } = usePlanner()
  const { title, line, bookRef, rounds, cover } = suggestion
  return (
    <button
      type="button"
      onClick={() => openEditor({ prefill: { title, bookRef, rounds, day } })}
      className="press-98 flex min-w-0 items-center gap-3 rounded-vm-lg bg-ink/4 p-2.5 text-start hover:bg-ink/7"
    >
      <span
        className="h-9.5 w-7 shrink-0 rounded-sm"
        style={{ background: `linear-gradient(145deg, ${cover.join()})` }}
      />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-extrabold text-[13.5px] text-ink">{title}</span>
        <span className="block truncate text-[11.5px] text-mut">{line}</span>
      </span>
      <Icon name="plus" size={17} strokeWidth={2.4} className="me-1 shrink-0 text-brand-text" />
    </button>
  )
}

const DayCounselButton = ({ onAsk }: { onAsk: () => void }) => (
  <button type="button" data-final className={cardButtonLook} onClick={onAsk}>
    <CardHead
      icon={<SparkIcon />}
      tone="ember"
      title="با مشاور dazo هوشمند برنامه بچین"
      line="dazo بر اساس وقتت و کارهای باقی‌مونده برنامه پیشنهاد می‌ده."
    >
      <Icon name="fwd" size={16} className="shrink-0 text-faint" />
    </CardHead>
  </button>
)
