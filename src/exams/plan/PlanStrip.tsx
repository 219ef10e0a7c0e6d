import { mergeClassNames } from '@/ui/mergeClassNames'

const looks = { full: 'bg-grad-brand', open: 'bg-brand-mark/45', empty: 'bg-ink/10' }
export type StripDay = keyof typeof looks

/** A bar for each day up to the exam, and a last one for its own day. */
export const PlanStrip = ({ days, examDay }: { days: StripDay[]; examDay: string }) => (
  <div>
    <div aria-hidden className="flex h-2 gap-1">
      {days.map((look, index) => (
        <span key={index} className={mergeClassNames('flex-1 rounded-full', looks[look])} />
      ))}
      <span className="w-3 rounded-full bg-grad-ember" />
    </div>
    <p className="flex justify-between pt-1.5 text-[11px] text-faint">
      <span>امروز</span>
      <span className="font-bold text-ember-text">{examDay ? `روز آزمون، ${examDay}` : 'روز آزمون'}</span>
    </p>
  </div>
)
