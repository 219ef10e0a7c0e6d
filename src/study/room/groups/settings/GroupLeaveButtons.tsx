import { useState } from 'react'
import { Button } from '@/ui/controls/Button'

interface GroupLeaveButtonsProps {
  isOwner: boolean
  isAlone: boolean
  busy: boolean
  /** With `isForAll` the group is deleted. */
  onLeave: (isForAll: boolean) => void
}

/** The last step stands at the end of the sheet and is higher than what it replaces. */
const showAll = (step: HTMLElement | null) => step?.scrollIntoView({ block: 'nearest' })

/** Leaving takes two taps, because there is no way back without a new invitation. */
export function GroupLeaveButtons({ isOwner, isAlone, busy, onLeave }: GroupLeaveButtonsProps) {
  const [armed, setArmed] = useState<'leave' | 'delete' | null>(null)
  if (armed) {
    return (
      <footer ref={showAll} className="flex flex-col items-center gap-2">
        <Button block variant="danger" disabled={busy} onClick={() => onLeave(armed === 'delete')}>
          {armed === 'delete' ? 'آره، گروه برای همه پاک بشه' : 'آره، از گروه بیام بیرون'}
        </Button>
        {armed === 'leave' && isOwner && !isAlone && (
          <p className="text-pretty text-center text-[11.5px] text-mut">
            سازندگی گروه می‌رسه به کسی که از همه زودتر اومده.
          </p>
        )}
      </footer>
    )
  }
  return (
    <footer className="flex justify-center gap-2">
      <Button variant="ghost" size="sm" onClick={() => setArmed('leave')}>
        ترک گروه
      </Button>
      {isOwner && (
        <Button variant="ghost" size="sm" onClick={() => setArmed('delete')} className="text-danger hover:text-danger">
          پاک کردن گروه
        </Button>
      )}
    </footer>
  )
}
