/*
 * Renders the buttons at the foot of a plan sheet. The price of the counsel decides first: while
 * there is one, the counsel button replaces the replan and write buttons, whatever the mode.
 * Without a price, `mode` chooses between a button that starts a replan and one that writes the
 * shown plan. The footer keeps no state, so each click goes up through a callback and the outcome
 * comes back as new props.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { CounselPriceButton } from './CounselPriceButton'

export type PlanSheetMode = 'new' | 'view' | 'replan'

interface PlanSheetFooterProps {
  mode: PlanSheetMode
  /** How many tasks the shown plan would write. */
  tasks: number
  /**
   * Has an effect only in view mode without a price, where false disables the button and changes
   * its label.
   */
  canReplan: boolean
  /** How many tasks have been written so far; null while nothing is being written. */
  written: number | null
  /** Null while the tutor's counsel is not available. */
  counselPrice: string | null
  onAskCounsel: () => void
  /**
   * Called with 'replan' from view mode and with 'view' to go back, never with 'new'.
   */
  onMode: (mode: PlanSheetMode) => void
  onWrite: () => void
  onClose: () => void
}

export function PlanSheetFooter(props: PlanSheetFooterProps) {
  const { mode, tasks, canReplan, written, counselPrice, onAskCounsel, onMode, onWrite, onClose } = props
  return (
    <footer dir="rtl" className="flex shrink-0 flex-col gap-1.5 border-line border-t px-4.5 pt-3 pb-3">
      {counselPrice !== null && (
        <>
          <CounselPriceButton
            label={mode === 'view' ? 'dazo از نو بچینه' : 'dazo نهاییش کنه'}
            price={counselPrice}
            onClick={onAskCounsel}
          />
          {mode === 'new' && <QuietButton onClick={onClose}>بعداً</QuietButton>}
        </>
      )}
      {counselPrice === null && mode === 'view' && (
        <Button
          size="lg"
          block
          disabled={!canReplan}
          icon={<Icon name="refresh" size={17} />}
          onClick={() => onMode('replan')}
        >
          {canReplan ? 'از نو بچین' : 'همه‌ش رو خوندی؛ وقت تست و مروره'}
        </Button>
      )}
      {counselPrice === null && mode !== 'view' && (
        <Button
          size="lg"
          block
          isFinal
          disabled={written !== null || !tasks}
          icon={<Icon name="check" size={18} strokeWidth={2.6} />}
          onClick={onWrite}
        >
          {toPersianDigits(writeLabel(mode, tasks, written))}
        </Button>
      )}
      {counselPrice === null && mode === 'replan' && (
        <QuietButton disabled={written !== null} onClick={() => onMode('view')}>
          نه، همون قبلی بمونه
        </QuietButton>
      )}
    </footer>
  )
}

/**
 * The digits here are still Latin; the caller converts the whole label, so 3 tasks in new mode end
 * up as «(۳ کار)».
 */
function writeLabel(mode: PlanSheetMode, tasks: number, written: number | null) {
  // A replan in progress shows no count, unlike a first write, which shows `written` out of
  // `tasks`.
  if (mode === 'replan') return written === null ? `جایگزین کن (${tasks} کار)` : 'دارم از نو می‌چینم…'
  return written === null ? `همه رو بنویس تو برنامه (${tasks} کار)` : `دارم می‌نویسم… ${written} از ${tasks}`
}

const QuietButton = (props: { disabled?: boolean; onClick: () => void; children: string }) => (
  <Button variant="ghost" block isFinal className="text-[13.5px]" {...props} />
)
