/*
 * Shows the race's title, a line about its prizes and, when an end is known, the countdown to it.
 */
import { CountdownClock } from './CountdownClock'

interface RaceHeaderProps {
  /**
   * Null leaves out the countdown.
   */
  endsAt: string | null
  /** True when the first three win something. */
  paying: boolean
  /** True when nobody has studied today. */
  empty: boolean
  /**
   * Handed on to the countdown, so it is never called while endsAt is null.
   */
  onEnd: () => void
}

export function RaceHeader({ endsAt, paying, empty, onEnd }: RaceHeaderProps) {
  // Used only when paying; otherwise a line without prizes takes its place.
  const prizeLine = empty ? 'سکو خالیه؛ جایزه‌ها منتظرن' : 'سه نفر اول نیمه‌شب آفرین می‌گیرن'
  return (
    <header className="flex items-center gap-3">
      <div className="min-w-0 flex-1">
        <h2 className="font-black text-[16px] text-ink">مسابقهٔ امروز</h2>
        <p className="text-[12px] text-mut">{paying ? prizeLine : 'نیمه‌شب نهایی می‌شه'}</p>
      </div>
      {endsAt && (
        <div className="shrink-0 text-center">
          <p className="text-[10.5px] text-faint">تا نهایی شدن</p>
          <CountdownClock endsAt={endsAt} onEnd={onEnd} className="font-extrabold text-[15px] text-ink" />
        </div>
      )}
    </header>
  )
}
