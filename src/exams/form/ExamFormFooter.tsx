import { useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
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
  /** Takes back what the student has entered. Absent while there is nothing to take back. */
  onClear?: () => void
  /** Absent for an exam that can't be removed. */
  removal?: Call & { label: string; onRemove: () => void }
}

/** The buttons under the form of an exam. */
export function ExamFormFooter({ isNew, refusal, saving, onSave, onClear, removal }: ExamFormFooterProps) {
  const isBusy = saving.isPending || removal?.isPending
  const saveLabel = isNew ? 'اضافه کن به آزمون‌هام' : 'ذخیرهٔ تغییرات'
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
      {onClear && (
        <TwoTapButton
          icon={isNew ? 'trash' : 'undo'}
          label={isNew ? 'پاک کردن' : 'برگردون'}
          question="مطمئنی؟ دوباره بزن تا پاک بشه"
          disabled={isBusy}
          onConfirm={onClear}
        />
      )}
      {removal && (
        <TwoTapButton
          icon="trash"
          label={removal.label}
          question={removal.isPending ? 'دارم حذف می‌کنم…' : 'آره، حذفش کن (کارهای برنامه‌ات می‌مونن)'}
          disabled={isBusy}
          onConfirm={removal.onRemove}
        />
      )}
      <FieldError>{saving.isError || removal?.isError ? examCallFailed : null}</FieldError>
    </footer>
  )
}

interface TwoTapButtonProps {
  icon: IconName
  label: string
  /** Takes the label's place after the first tap. */
  question: string
  disabled: boolean | undefined
  onConfirm: () => void
}

function TwoTapButton({ icon, label, question, disabled, onConfirm }: TwoTapButtonProps) {
  const [isConfirming, setConfirming] = useState(false)
  return (
    <Button
      variant={isConfirming ? 'danger' : 'ghost'}
      block
      className="text-[13.5px]"
      disabled={disabled}
      icon={<Icon name={icon} size={16} />}
      onClick={() => (isConfirming ? onConfirm() : setConfirming(true))}
    >
      {isConfirming ? question : label}
    </Button>
  )
}
