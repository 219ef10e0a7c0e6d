/*
 * Sets an optional start time and how long before it a reminder comes. Without a time there is
 * only the button that opens the picker, and with one the clearing button and the reminder choices
 * appear too. Each choice goes straight to the form, and only the open state of the sheet is kept
 * here.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { FilterChip } from '@/ui/controls/FilterChip'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { hasNativeTimer } from '../../../data/timer/nativeTimer'
import { reminderLeadOptions } from '../../plannerChoices'
import type { FormProps } from '../editorForm'
import { TimePickerSheet } from '../time/lateTimePicker'
import { EditorSection } from './EditorSection'

interface StartTimeFieldProps extends Pick<FormProps, 'onChange'> {
  time: string | null
  /** How many minutes before the start the reminder comes. */
  lead: number | null
}

/**
 * A lead that matches none of the options leaves the chips unselected, but it is kept until one is
 * tapped. The line about notifications tests the lead against null, so that a lead of 0 still
 * counts as a reminder.
 */
export function StartTimeField({ time, lead, onChange }: StartTimeFieldProps) {
  // Picking a time doesn't change this. The sheet closes only when it calls onClose.
  const [isPicking, setPicking] = useState(false)
  // The lead stays in the form and applies again if a new time is picked. Until then sharedFields
  // writes it as null.
  const clear = { label: 'بدون ساعت', onClick: () => onChange({ startTime: null }) }
  return (
    <EditorSection icon="clock" title="ساعت" aside={time ? clear : undefined}>
      <button
        type="button"
        onClick={() => setPicking(true)}
        className={mergeClassNames(
          'press-98 flex h-12 items-center gap-3 rounded-vm-md px-3.5 inset-ring',
          time ? 'bg-brand-quiet text-brand-text inset-ring-brand-mark/45' : 'text-faint inset-ring-line-strong',
        )}
      >
        <span dir="ltr" className="label-middle shrink-0 font-black text-[20px]">
          {time ? toPersianDigits(time) : '--:--'}
        </span>
        <span className="flex-1 text-start text-[12px] text-mut">
          {time ? 'عوض کن' : 'یه ساعت برای شروعش بذار (اختیاری)'}
        </span>
        <Icon name="clock" size={18} className="shrink-0" />
      </button>
      {time && (
        <div className="flex flex-wrap gap-1.5">
          {reminderLeadOptions.map(({ minutes, label }) => (
            <FilterChip
              key={label}
              tone="brand"
              selected={minutes === lead}
              onClick={() => onChange({ reminderLead: minutes })}
            >
              {label}
            </FilterChip>
          ))}
        </div>
      )}
      {time && lead !== null && !hasNativeTimer() && (
        <p className="text-[11.5px] text-mut">یادآور با اعلان، تو اپ اندروید ولمور می‌آد.</p>
      )}
      <TimePickerSheet
        open={isPicking}
        time={time}
        onPick={startTime => onChange({ startTime })}
        onClose={() => setPicking(false)}
      />
    </EditorSection>
  )
}
