/*
 * Lists the ways to earn afarin that count in the league, under a heading with the daily cap. The
 * `open` flag goes to the query, whose ways are narrowed down by currency and rule before
 * AfarinWaysList gets them. Placeholder rows stand in while there is no data yet.
 */
import { toPersianDigits } from '@/core/format/persian'
import { useAfarinQuery } from '@/economy/afarinQuery'
import { useEconomyConfig } from '@/economy/economyConfig'
import { AfarinWaysList } from '@/economy/sheets/afarin/AfarinWaysList'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'

/**
 * Both the visible heading and the accessible name of the group, so the two stay the same.
 */
const title = 'آفرین بیشتر بگیر'

interface EarnAfarinBoxProps {
  /** True while the sheet is open. Only then are the ways fetched. */
  open: boolean
  /** The rules that count for the league. None means all. */
  counted: readonly string[]
  /**
   * Without it the quiz button is left out.
   */
  onAskQuiz?: () => void
}

/** The ways to earn the afarin that counts in the league. */
export function EarnAfarinBox({ open, counted, onAskQuiz }: EarnAfarinBoxProps) {
  // Undefined until there is an answer. The ways then count as an empty list and the streak as 0.
  const summary = useAfarinQuery(open).data
  // A cap of 0 means that no limit is shown, rather than a limit of zero.
  const { afarin_daily_cap: cap } = useEconomyConfig()
  // A way in another currency is dropped even if its rule is counted. With `counted` empty all the
  // afarin ways stay, and with one rule in it only the ways of that rule do.
  const ways = (summary?.ways ?? []).filter(
    ({ currency, rule }) => currency === 'afarin' && (counted.length === 0 || counted.includes(rule)),
  )
  return (
    <Card tone="raised" role="group" aria-label={title} className="flex flex-col gap-2">
      <div className="flex items-baseline justify-between gap-3">
        <h3 className="font-black text-[15px] text-ink">{title}</h3>
        {cap > 0 && <span className="shrink-0 text-[11.5px] text-faint">تا {toPersianDigits(cap)} در روز</span>}
      </div>
      {ways.length > 0 ? (
        <AfarinWaysList bare ways={ways} streak={summary?.streak_days ?? 0} />
      ) : (
        <div className="flex flex-col gap-2">
          {[0, 1, 2, 3].map(row => (
            <Skeleton key={row} className="h-16" />
          ))}
        </div>
      )}
      {onAskQuiz && (
        <Button size="lg" block icon={<Icon name="quiz" size={18} />} onClick={onAskQuiz}>
          از dazo آزمونک بگیر
        </Button>
      )}
      <p className="mt-1 text-center text-[11px] text-faint">هدیه و جایزه حساب نمی‌شن • خرج کردن آفرین کمش نمی‌کنه</p>
    </Card>
  )
}
