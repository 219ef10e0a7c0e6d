import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FocusLockSheet } from './FocusLockSheet'
import { type FocusLockView, timesText, useFocusLockView } from './useFocusLockView'

function badgeText({ on, whole, live, share, times }: FocusLockView) {
  const more = `${toPersianDigits(times)}×`
  if (!on) return more
  if (whole) return `کل دور ${more}`
  return live ? `${toPersianDigits(Math.round(100 * share))}٪` : more
}

/** The lock among the controls of the focus scene, whose surface classes it takes. It lies on a picture in both themes. */
export function FocusLockButton({ glass }: { glass: string }) {
  const view = useFocusLockView()
  const [isOpen, setIsOpen] = useState(false)
  if (!view.offered) return null
  const { on, waiting, settingOff, times } = view
  const isWaiting = !on && (waiting || settingOff)
  return (
    <>
      <button
        type="button"
        aria-pressed={on}
        aria-label={on ? 'قفله؛ جزئیات و برداشتن' : `قفل تمرکز، ${timesText(times)} آفرین`}
        onClick={() => setIsOpen(true)}
        className={mergeClassNames(
          'dark press-96 inline-flex h-11 items-center gap-2 rounded-full ps-1.5 pe-3.5 font-extrabold text-[13px]',
          glass,
          on ? 'text-gold inset-ring inset-ring-gold/60' : 'text-ink',
        )}
      >
        <span
          className={mergeClassNames(
            'grid size-8 place-items-center rounded-full',
            on ? 'bg-gold/18' : 'bg-white/8 text-mut',
          )}
        >
          <Icon name={on ? 'lock' : 'unlock'} size={16} />
        </span>
        <span className="label-middle">{on ? 'قفله' : isWaiting ? 'منتظر تأیید…' : 'قفل'}</span>
        {!isWaiting && (
          <span className="rounded-full bg-grad-gold px-2 font-black text-[11px] text-on-brand leading-5">
            {badgeText(view)}
          </span>
        )}
      </button>
      <FocusLockSheet open={isOpen} onClose={() => setIsOpen(false)} view={view} />
    </>
  )
}
