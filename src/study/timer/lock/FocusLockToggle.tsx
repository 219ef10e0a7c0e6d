import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { FocusLockSheet } from './FocusLockSheet'
import { timesText, useFocusLockView } from './useFocusLockView'

/** The lock in the study page's header. */
export function FocusLockToggle() {
  const view = useFocusLockView()
  const [isOpen, setIsOpen] = useState(false)
  if (!view.offered) return null
  const { on, times } = view
  return (
    <>
      <IconButton
        label={on ? 'قفله' : `قفل تمرکز، ${timesText(times)} آفرین`}
        aria-pressed={on}
        size={38}
        onClick={() => setIsOpen(true)}
        className={on ? 'relative bg-gold-quiet text-gold-text inset-ring-gold/45' : 'relative'}
      >
        <Icon name={on ? 'lock' : 'unlock'} size={18} />
        <span className="absolute -top-1.5 -left-1.5 rounded-full bg-grad-gold px-1.5 font-black text-[10px] text-on-brand leading-4">
          {toPersianDigits(times)}×
        </span>
      </IconButton>
      <FocusLockSheet open={isOpen} onClose={() => setIsOpen(false)} view={view} />
    </>
  )
}
