import { z } from 'zod'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'

export const quizOfferSchema = z.object({
  count: z.number(),
  scopeLabel: z.string().default(''),
  /** In velmor. */
  cost: z.number(),
  /** The question to the tutor that builds the quiz. */
  request: z.string(),
})
type QuizOffer = z.infer<typeof quizOfferSchema>

interface QuizOfferCardProps {
  offer: QuizOffer
  /** False once the conversation has gone on. */
  live: boolean
  onBuild: () => void
}

/** The tutor's offer to make a quiz. */
export function QuizOfferCard({ offer: { count, scopeLabel, cost }, live, onBuild }: QuizOfferCardProps) {
  const scope = scopeLabel && ` از ${scopeLabel}`
  if (!live) {
    return (
      <p className="flex items-center gap-2 text-[12.5px] text-faint leading-6">
        <Icon name="badge" size={15} className="shrink-0" />
        پیشنهاد آزمونک {toPersianDigits(count)} سؤالی{scope}
      </p>
    )
  }
  return (
    <m.section
      initial={{ opacity: 0, y: 10 }}
      animate={{ opacity: 1, y: 0 }}
      className="flex flex-col gap-2 rounded-vm-xl bg-surf p-4 text-ink shadow-vm-card inset-ring inset-ring-brand/30"
    >
      <h3 className="font-black text-[15.5px] leading-7">
        یه آزمونک {toPersianDigits(count)} سؤالی{scope} بسازم؟
      </h3>
      <p className="text-[13px] text-mut leading-6.5">
        چهارگزینه‌ای، جای خالی، درست/غلط و… یکی‌یکی جواب می‌دی و هر جواب درست آفرین داره.
      </p>
      <Button block icon={<Icon name="badge" size={17} />} onClick={onBuild} className="mt-1.5">
        بساز، حدود {toPersianDigits(cost)} ولمور
      </Button>
    </m.section>
  )
}
