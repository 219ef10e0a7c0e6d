import { type MouseEvent, type ReactNode, useState } from 'react'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface InlineConfirmProps {
  /** Draws the button that asks for the confirmation. */
  trigger: (ask: () => void) => ReactNode
  yes: string
  no: string
  /** The request is running. */
  busy: boolean
  /** Fills the button, for what can't be undone. */
  solid?: boolean
  /** The question closes when a returned promise has settled. Without one it stays until its row is gone. */
  onConfirm: () => unknown
}

/** Asks once more in place, where a sheet would be too much. */
export function InlineConfirm({ trigger, yes, no, busy, solid, onConfirm }: InlineConfirmProps) {
  const [isAsking, setIsAsking] = useState(false)
  const isStrayTap = useStrayTap(isAsking)
  if (!isAsking) return trigger(() => setIsAsking(true))

  const close = () => setIsAsking(false)
  function confirm(event: MouseEvent) {
    if (isStrayTap(event, 'final')) return
    const request = onConfirm()
    if (request instanceof Promise) request.then(close, close)
  }
  return (
    <span className="flex shrink-0 items-center gap-1.5">
      <button
        type="button"
        disabled={busy}
        data-final
        onClick={confirm}
        className={mergeClassNames(
          'h-9 min-w-14 rounded-vm-sm px-3 font-extrabold text-[12.5px] disabled:opacity-50',
          solid ? 'bg-danger text-bg' : 'bg-danger-quiet text-danger',
        )}
      >
        {busy ? '…' : yes}
      </button>
      <button type="button" onClick={close} className="h-9 rounded-vm-sm px-2.5 font-bold text-[12.5px] text-mut">
        {no}
      </button>
    </span>
  )
}
