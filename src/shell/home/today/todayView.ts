/*
 * Decides what the today card shows, as plain functions without state or hooks. The flame is
 * worked out from the streak first, and then flame and challenge together select one tile. The
 * order of preference is an open challenge, a focus round if today's flame isn't lit, the
 * challenge's result, and last the message that today is complete. Unless both sources are known,
 * the tile stays in its loading state.
 */
import type { LoadState } from '@/core/api/useLoadState'
import { toPersianDigits } from '@/core/format/persian'
import type { ChallengeSummary } from '@/study/room/challenge/useDailyChallenge'
import { type FlameView, streakFlame } from '@/study/room/streak/streakFlame'
import type { FlameStatus } from '@/study/room/streak/streakState'

// These rules choose the one thing that the today card asks the student to do next.

export type TodayTile =
  | { kind: 'loading' }
  | { kind: 'challenge'; title: string; line: string; cta: string | null }
  | { kind: 'focus'; title: string; line: string; cta: string }
  | { kind: 'result'; title: string; line: string }
  | { kind: 'tomorrow'; title: string; line: string; next: number | null }

export interface TodayView {
  flame: FlameView
  tile: TodayTile
}

/**
 * Today counts as done when nothing is left to ask of the student. The card uses this to choose
 * which event it reports.
 */
export const isTodayDone = ({ kind }: TodayTile) => kind === 'result' || kind === 'tomorrow'

export function buildTodayView(
  streak: { load: LoadState; status: FlameStatus; days: number },
  challenge: ChallengeSummary,
): TodayView {
  const flame = streakFlame(streak)
  return { flame, tile: chooseTile(flame, challenge) }
}

function chooseTile(flame: FlameView, challenge: ChallengeSummary): TodayTile {
  // Waiting for both sources keeps the card from offering a focus round and then swapping it for a
  // challenge a moment later.
  if (flame.state === 'pending' || challenge.load === 'loading') return { kind: 'loading' }
  const open = openChallengeTile(challenge)
  // A challenge that is still being prepared has no button, so it is shown only once today's flame is lit.
  if (open && (open.cta || flame.state === 'lit')) return open
  // A frozen flame ends up here too, as does any state other than lit, so keeping the streak comes
  // before showing a result.
  if (flame.state !== 'lit') {
    return { kind: 'focus', title: lightTitle(flame), line: 'یه دور تمرکز کافیه', cta: 'شروع تمرکز' }
  }
  // The flame is lit and no challenge is open at this point, so 'ready' can only mean a finished
  // challenge.
  if (challenge.status === 'ready') return resultTile(challenge)
  // With a streak of 4 days the marker for tomorrow shows 5. A count of 0 gives null, and the tile
  // then leaves the marker out.
  return {
    kind: 'tomorrow',
    title: 'امروزت کامله!',
    line: 'شعلهٔ امروز روشن موند؛ فردا هم بیا',
    next: flame.days ? flame.days + 1 : null,
  }
}

/**
 * Today isn't in the count yet, so a streak of 3 days asks the student to light day 4. A frozen
 * flame is asked to thaw whatever its count, and with no days the title names no number.
 */
function lightTitle({ state, days }: FlameView) {
  if (state === 'frozen') return 'یخش رو آب کن'
  return days ? `روز ${toPersianDigits(days + 1)} رو روشن کن` : 'شعلهٔ امروز رو روشن کن'
}

/**
 * Returns null if there is nothing to open: the challenge is finished, or its status is neither
 * 'preparing' nor 'ready'. `started` is tested before `unsure`, so a challenge known to be under
 * way offers to continue even if both are set.
 */
function openChallengeTile({ status, started, unsure, finished, count, label, prizes }: ChallengeSummary) {
  const tile = { kind: 'challenge', title: 'چالش امروز' } as const
  if (status === 'preparing') return { ...tile, line: 'dazo داره سؤال‌هاش رو می‌نویسه…', cta: null }
  if (status !== 'ready' || finished) return null
  if (started) return { ...tile, line: 'نصفه مونده؛ زمانت داره می‌ره', cta: 'ادامه' }
  if (unsure) return { ...tile, line: 'شاید شروع شده؛ یه نگاه بهش بنداز', cta: 'ببین' }
  // The leading 0 covers an empty list, for which `Math.max` would give -Infinity. Prizes of 10,
  // 30 and 20 give 30, while a best of 0 switches to the line without a prize.
  const best = Math.max(0, ...prizes)
  const questions = `${toPersianDigits(count || 5)} سؤال${label ? ` ${label}` : ''}`
  const prize = best ? `تا ${toPersianDigits(best)} آفرین` : 'یه بار، با زمان'
  return { ...tile, line: `${questions} • ${prize}`, cta: 'شروع' }
}

/**
 * A finished challenge may come without its result, and then both texts fall back to general ones.
 * A result without a rank still shows its score, such as 4 of 5, above the line about tomorrow.
 */
function resultTile({ result }: ChallengeSummary): TodayTile {
  const title = result
    ? `چالش امروز: ${toPersianDigits(result.correct)} از ${toPersianDigits(result.total)}`
    : 'چالش امروز رو زدی'
  const line = result?.rank
    ? `نفر ${toPersianDigits(result.rank)} از ${toPersianDigits(result.players)} تا الان`
    : 'فردا یه چالش تازه'
  return { kind: 'result', title, line }
}
