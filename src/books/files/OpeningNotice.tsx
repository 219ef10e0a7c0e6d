import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Spinner } from '@/ui/indicators/Spinner'
import { Card } from '@/ui/surfaces/Card'
import type { HeroState } from '../page/heroState'
import { preparingText } from './fileTexts'

/** For a screen without a read button: tells why the reader hasn't opened yet after a tap on a place in the book. */
export function OpeningNotice({ action, onCancel }: { action: HeroState; onCancel: () => void }) {
  if (action.phase !== 'downloading' && !action.error) return null
  return (
    <Card
      tone="raised"
      pad="sm"
      className="sticky bottom-[calc(16px+var(--study-safe-area-bottom))] mt-auto flex items-center gap-2.5 shadow-vm-float"
    >
      {action.error ? (
        <FieldError>{action.error}</FieldError>
      ) : (
        <>
          <Spinner size={16} />
          <p className="flex-1 font-bold text-[13px] text-ink">{preparingText(action)}</p>
          <Button variant="ghost" size="sm" isFinal onClick={onCancel}>
            لغو دانلود
          </Button>
        </>
      )}
    </Card>
  )
}
