import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { CardText } from './CardText'
import { useCardHost } from './cardHost'
import { GuidedSteps } from './GuidedSteps'
import { TeachCard, TeachCardHead, TeachNote } from './TeachCard'
import teach from './teach.module.css'
import { anotherLikeThisPrompt, type TeachingCard } from './teachingCards'

/** A worked solution that the student reveals step by step. */
export function StepsCard({ card, messageId }: { card: TeachingCard; messageId: string }) {
  const host = useCardHost()
  const count = card.steps.length
  const shown = clamp(Math.floor(card.state.shown), 1, count)
  function reveal(next: number, event: string) {
    trackEvent(event)
    host?.update(messageId, card.id, { shown: next })
  }
  function askForAnother() {
    trackEvent('ai_problem_another')
    host?.send(anotherLikeThisPrompt(card))
  }
  return (
    <TeachCard kind="steps" className={teach.cardIn}>
      <TeachCardHead
        icon="list"
        title="راه‌حل قدم‌به‌قدم"
        pill={`${toPersianDigits(shown)} از ${toPersianDigits(count)}`}
      />
      <ProgressBar value={shown / count} height={5} label="راه‌حل قدم‌به‌قدم" />
      {card.idea && (
        <TeachNote icon="bulb" label="ایدهٔ اصلی">
          <CardText text={card.idea} />
        </TeachNote>
      )}
      <GuidedSteps steps={card.steps} shown={shown} answer={card.answer} animate />
      <div className="flex flex-wrap gap-2">
        {shown < count ? (
          <>
            <Button
              size="sm"
              trailing={<Icon name="fwd" size={16} strokeWidth={2.4} />}
              onClick={() => reveal(shown + 1, 'ai_steps_next')}
            >
              قدم بعد
            </Button>
            <Button size="sm" variant="ghost" onClick={() => reveal(count, 'ai_steps_all')}>
              همه رو نشون بده
            </Button>
          </>
        ) : (
          <Button
            isFinal
            size="sm"
            variant="tonal"
            icon={<Icon name="target" size={16} strokeWidth={2.2} />}
            disabled={!host || host.busy}
            onClick={askForAnother}
          >
            یکی مثل این بده، خودم حل کنم
          </Button>
        )}
      </div>
    </TeachCard>
  )
}
