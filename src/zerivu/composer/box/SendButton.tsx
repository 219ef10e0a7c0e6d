/*
 * Derives two states from its flags, stop and idle, and lets them choose the label, colours,
 * symbol and click handler of one button. `queued` only matters where stop doesn't apply, and idle
 * colours win over all the others.
 */
import type { MouseEvent } from 'react'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

import css from '../composer.module.css'

interface SendButtonProps {
  busy: boolean
  queued: boolean
  canSend: boolean
  disabled: boolean
  onSubmit: () => void
  onStop: () => void
}

/** Sends the question, or stops the answer as long as there is no other question to send. */
export function SendButton({ busy, queued, canSend, disabled, onSubmit, onStop }: SendButtonProps) {
  // A question that is ready wins over stopping: with `busy` and `canSend` both true this is
  // false, and the click submits.
  const isStop = busy && !canSend
  // Being busy with nothing to send isn't idle, so stopping stays possible unless `disabled` is
  // set.
  const isIdle = disabled || (!busy && !canSend)
  const label = isStop ? 'توقف' : queued ? 'در صف' : 'فرستادن'
  const isStrayTap = useStrayTap(isStop)
  const stop = (event: MouseEvent) => {
    // Only stopping passes through this check; `onSubmit` is attached to the button directly.
    if (!isStrayTap(event, 'final')) onStop()
  }
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      disabled={isIdle}
      data-final
      onClick={isStop ? stop : onSubmit}
      className={mergeClassNames(
        'press-92 relative grid size-10 shrink-0 place-items-center overflow-clip rounded-full disabled:pointer-events-none',
        isIdle
          ? 'bg-ink/8 text-faint'
          : isStop
            ? 'bg-ink text-bg'
            : queued
              ? 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand/55'
              : 'bg-grad-brand text-on-brand shadow-vm-brand',
      )}
    >
      {/* Each symbol grows in anew, so that the change of the button's meaning is seen. */}
      <span key={label} className={mergeClassNames('grid place-items-center', css.appear)}>
        {isStop ? (
          <span className="size-3.25 rounded-[3.5px] bg-current" />
        ) : (
          <Icon name={queued ? 'clock' : 'sendup'} size={19} strokeWidth={2.4} />
        )}
      </span>
    </button>
  )
}
