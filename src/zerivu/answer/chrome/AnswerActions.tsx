import { useState } from 'react'
import { apiFetch } from '@/core/api/apiFetch'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import type { AnswerSpeed } from '../../chat/tutorTables'
import { answerSpeeds } from '../../settings/tutorSettings'
import { useCopiedFlag } from '../useCopiedFlag'
import css from './actions.module.css'

type Vote = 'up' | 'down' | null

export interface DeeperOffer {
  cost: number
  onAsk: () => void
}

interface AnswerActionsProps {
  messageId: string
  /** What the copy button copies. */
  text: string
  charged: number | null
  speed: AnswerSpeed | null
  onRetry?: () => void
  deeper: DeeperOffer | null
}

/** The row under a finished answer. */
export function AnswerActions({ messageId, text, charged, speed, onRetry, deeper }: AnswerActionsProps) {
  const [isCopied, copy] = useCopiedFlag(1400)
  const [vote, setVote] = useState<Vote>(null)

  function toggleVote(tapped: 'up' | 'down') {
    const next = vote === tapped ? null : tapped
    if (next) trackEvent(next === 'up' ? 'ai_like' : 'ai_dislike')
    setVote(next)
    sendVote(messageId, next)
  }

  return (
    <m.div
      initial={{ opacity: 0 }}
      animate={{ opacity: 1, transition: { delay: 0.15 } }}
      className="grid grid-cols-1 gap-2.5"
      data-answer-actions=""
    >
      <div className="-ms-2 flex items-center gap-0.5 text-faint">
        <IconButton
          label="کپی جواب"
          tone="plain"
          className={css.action}
          data-on={isCopied || undefined}
          onClick={() => {
            trackEvent('ai_copy')
            copy(text)
          }}
        >
          <Icon name={isCopied ? 'check' : 'copy'} size={18} />
        </IconButton>
        {(['up', 'down'] as const).map(value => (
          <IconButton
            key={value}
            label={value === 'up' ? 'خوب بود' : 'خوب نبود'}
            tone="plain"
            aria-pressed={vote === value}
            data-on={vote === value || undefined}
            data-tone={value}
            className={css.action}
            onClick={() => toggleVote(value)}
          >
            <Icon name="thumb" size={18} />
          </IconButton>
        ))}
        {onRetry && (
          <IconButton label="دوباره جواب بده" tone="plain" data-final className={css.action} onClick={onRetry}>
            <Icon name="refresh" size={18} />
          </IconButton>
        )}
        {charged !== null && charged > 0 && <PriceTag charged={charged} speed={speed} />}
      </div>
      {deeper && speed === 'fast' && <DeeperButton {...deeper} />}
    </m.div>
  )
}

/** A vote that doesn't arrive is no loss to the student. Only the server's own ids are known there. */
function sendVote(messageId: string, vote: Vote) {
  if (!messageId.startsWith('msg-')) return
  const path = `/api/v1/chat/${encodeURIComponent(messageId)}/feedback`
  apiFetch(path, { method: 'POST', body: { vote }, timeoutMs: 10_000 }).catch(() => {})
}

function PriceTag({ charged, speed }: { charged: number; speed: AnswerSpeed | null }) {
  return (
    <span className="ms-auto flex items-center gap-2 text-[12px]">
      {speed && (
        <span data-speed={speed} className="flex items-center gap-1 data-[speed=deep]:text-brand-text">
          <Icon name={speed === 'deep' ? 'target' : 'bolt'} size={13} />
          {answerSpeeds.find(({ id }) => id === speed)?.label}
        </span>
      )}
      <span>
        <bdi dir="ltr">−{toPersianDigits(charged)}</bdi> ولمور
      </span>
    </span>
  )
}

function DeeperButton({ cost, onAsk }: DeeperOffer) {
  const price = `${toPersianDigits(cost)} ولمور`
  return (
    <Button
      variant="tonal"
      size="sm"
      pill
      aria-label={`عمیق‌تر بپرس، ${price}`}
      icon={<Icon name="target" size={16} />}
      trailing={<span className="label-middle font-bold text-[12px] opacity-75">{price}</span>}
      className="justify-self-start"
      onClick={onAsk}
    >
      عمیق‌تر بپرس
    </Button>
  )
}
