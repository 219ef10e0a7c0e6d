import { useState } from 'react'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { TimerSettingsForm, type TimerSettingsProps } from './TimerSettingsForm'

export function TimerSettingsSheet(props: TimerSettingsProps) {
  const { open, onClose } = props
  // Each opening begins with the stored settings, also one that comes while the sheet is still closing.
  const [seen, setSeen] = useState({ open, openings: 0 })
  if (seen.open !== open) setSeen({ open, openings: seen.openings + Number(open) })

  return (
    <StudyDrawer
      open={open}
      onOpenChange={next => !next && onClose()}
      title="تنظیمات تایمر"
      layer={140}
      virtualKeyboardAware
    >
      <SheetHeader title="تنظیمات تایمر" subtitle="تغییرها از دور بعدی اعمال می‌شن." onClose={onClose} />
      <TimerSettingsForm key={seen.openings} {...props} />
    </StudyDrawer>
  )
}
