/*
 * Introduces the challenge before it starts: the chapter, the number of questions, the prizes and
 * the start button. Starting is left to the caller, whose `busy` and `error` come back as props.
 */
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import type { ChallengeState } from '../data/challenge'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'

interface ChallengeIntroProps {
  challenge: Pick<ChallengeState, 'chapter_label' | 'count' | 'prizes' | 'is_unsure'>
  busy: boolean
  error: string | null
  onStart: () => void
  /** Stands under the button. */
  children: ReactNode
}

export function ChallengeIntro({ challenge, busy, error, onStart, children }: ChallengeIntroProps) {
  // While `is_unsure` is true, the button shows as loading even if `busy` is false, since the
  // challenge may have started already; if both are true, the text for `busy` wins. The prizes
  // disappear only when none is above 0: with 50, 20 and 0, all three badges are drawn, the zero
  // included.
  const { chapter_label, count, prizes, is_unsure } = challenge
  return (
    <div className="flex flex-col gap-3.5">
      <p className="text-pretty text-[13px] text-mut leading-7">
        {chapter_label && <b className="font-extrabold text-ink">{chapter_label}. </b>}
        همهٔ بچه‌های پایه‌ت امروز همین {toPersianDigits(count)} سؤال رو دارن. اول تعداد درست‌ها حساب می‌شه، بعد زمان.
      </p>
      {prizes.some(prize => prize > 0) && (
        <p className="flex flex-wrap items-center gap-1.5 font-bold text-[12.5px] text-ink">
          جایزهٔ نیمه‌شب:
          {prizes.map((prize, place) => (
            <AfarinAmountBadge key={place} amount={prize} size="sm" />
          ))}
        </p>
      )}
      <Button
        isFinal
        block
        size="lg"
        loading={busy || is_unsure}
        icon={<Icon name="play" size={17} />}
        onClick={onStart}
      >
        {busy ? 'در حال آماده شدن…' : is_unsure ? 'شاید شروع شده؛ داریم می‌پرسیم…' : 'شروع چالش'}
      </Button>
      <FieldError>{error}</FieldError>
      {children}
    </div>
  )
}
