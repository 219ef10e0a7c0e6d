import { useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { examCallFailed, savingText } from '../examLabels'

interface Call {
  isPending: boolean
  isError: boolean
}

interface ExamFormFooterProps {
  isNew: boolean
  /** Why the form can't be saved yet. */
  refusal?: string | null
  saving: Call
  onSave: () => void
  /** Absent for an exam that can't be removed. */
  removal?: Call & { label: string; onRemove: () => void }
}

/** The buttons under the form of an exam. Removing it takes two taps. */
export function ExamFormFooter({ isNew, refusal, saving, onSave, removal }: ExamFormFooterProps) {
  const [isConfirming, setConfirming] = useState(false)
  const isBusy = saving.isPending || removal?.isPending
  const saveLabel = isNew ? 'اضافه کن به آزمون‌هام' : 'ذخیرهٔ تغییرات'
  const removeLabel = isConfirming ? 'آره، حذفش کن (کارهای برنامه‌ات می‌مونن)' : removal?.label
  return (
    <footer dir="rtl" className="flex shrink-0 flex-col gap-2 border-line border-t px-4.5 pt-3 pb-3">
      <FieldError>{refusal}</FieldError>
      <Button
        size="lg"
        block
        disabled={isBusy}
        icon={<Icon name={isNew ? 'plus' : 'check'} size={18} strokeWidth={2.6} />}
        onClick={onSave}
      >
        {saving.isPending ? savingText : saveLabel}
      </Button>
      {removal && (
        <Button
          variant={isConfirming ? 'danger' : 'ghost'}
          block
          className="text-[13.5px]"
          disabled={isBusy}
          icon={<Icon name="trash" size={16} />}
          onClick={() => (isConfirming ? removal.onRemove() : setConfirming(true))}
        >
          {removal.isPending ? 'دارم حذف می‌کنم…' : removeLabel}
        </Button>
      )}
      <FieldError>{saving.isError || removal?.isError ? examCallFailed : null}</FieldError>
    </footer>
  )
}
