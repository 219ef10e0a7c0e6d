import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import type { LeagueResult } from '../../data/records/room'
import { afarinText, leagueTierName, newcomerTier } from '../data/leagueTiers'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'
import { LeagueTierBadge } from './LeagueTierBadge'

interface LeagueResultSheetProps {
  result: LeagueResult | null
  tiers: readonly string[]
  onClose: () => void
}

/** Tells how last week's league ended for the student. */
export function LeagueResultSheet({ result, tiers, onClose }: LeagueResultSheetProps) {
  const shown = useLastShown(result)
  return (
    <StudyDrawer open={result !== null} onOpenChange={open => open || onClose()} title="نتیجهٔ لیگ هفته">
      {shown && (
        <div
          dir="rtl"
          className="flex flex-col items-center px-5 pt-3 pb-[max(20px,var(--study-safe-area-bottom))] text-center"
        >
          <LeagueTierBadge tier={shown.tier_after} size={72} />
          <h2 className="mt-4 text-balance font-black text-[20px] text-ink">{describeOutcome(shown, tiers)}</h2>
          <p className="mt-2 text-balance text-[13.5px] text-mut leading-relaxed">{describeWeek(shown, tiers)}</p>
          {shown.prize > 0 && (
            <p className="mt-3.5 flex items-center gap-2 font-bold text-[13px] text-ink">
              <AfarinAmountBadge amount={shown.prize} />
              آفرین به حسابت اومد
            </p>
          )}
          <Button size="lg" block className="mt-6" onClick={onClose}>
            بزن بریم
          </Button>
        </div>
      )}
    </StudyDrawer>
  )
}

function describeOutcome({ newcomer, outcome, tier_after }: LeagueResult, tiers: readonly string[]) {
  const after = leagueTierName(tier_after, tiers)
  if (newcomer) return `خوش اومدی به لیگ ${after}!`
  if (outcome === 'up') return `رفتی لیگ ${after}!`
  return outcome === 'down' ? `برگشتی لیگ ${after}` : `تو لیگ ${after} موندی`
}

function describeWeek({ newcomer, outcome, tier, score, rank, size }: LeagueResult, tiers: readonly string[]) {
  const before = leagueTierName(newcomer ? newcomerTier : tier, tiers)
  const place = `نفر ${toPersianDigits(rank)} از ${toPersianDigits(size)}`
  const line = `هفتهٔ پیش تو لیگ ${before} با ${afarinText(score)} ${place} شدی.`
  if (outcome === 'down') return `${line} این هفته جبرانش کن.`
  return newcomer ? `${line} از این هفته رقابت با آفرین ادامه داره.` : line
}
