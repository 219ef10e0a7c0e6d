import { type MouseEvent, type ReactNode, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { openPath } from '@/core/history/router'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Icon } from '@/ui/icons/Icon'
import { readPendingOccasionGift } from '../pendingGift'
import { OccasionScene } from '../scene/OccasionScene'
import { occasionBackground, occasionTheme } from '../scene/occasionThemes'
import { useOccasionState } from '../useOccasionState'

/** Reminds a guest on the sign-in page of the gift that waits, or invites them to open the occasion's gift first. */
export function PendingOccasionGiftCard() {
  const [pending] = useState(readPendingOccasionGift)
  const { occasion, locked } = useOccasionState(false)
  // On a slow line it comes late, in the place of what the student may be about to tap.
  const isStrayTap = useStrayTap(occasion !== null && !locked)
  if (pending) {
    return (
      <GiftNote themeKey={pending.theme} open line="وارد شو یا ثبت‌نام کن؛ خودش می‌ره تو کپسول ولمور.">
        <bdi dir="ltr">+{toPersianDigits(pending.amount)}</bdi> ولمور {pending.giftLabel} منتظرته
      </GiftNote>
    )
  }
  if (!occasion || locked) return null

  function openGiftPage(event: MouseEvent) {
    event.preventDefault()
    if (isStrayTap(event, 'sudden')) return
    trackEvent('occasion_auth_note_tap')
    openPath('/gift')
  }

  return (
    <a href="/gift" className="press-98 block rounded-vm-lg" onClick={openGiftPage}>
      <GiftNote themeKey={occasion.theme} open={false} line="قبل از ورود بازش کن، ببین چقدر ولمور برات افتاده">
        {occasion.title}
      </GiftNote>
    </a>
  )
}

interface GiftNoteProps {
  themeKey: string
  /** A gift that is still closed can be opened, so its note ends in an arrow. */
  open: boolean
  line: string
  children: ReactNode
}

function GiftNote({ themeKey, open, line, children }: GiftNoteProps) {
  const theme = occasionTheme(themeKey)
  return (
    <div
      className="inset-ring inset-ring-white/7 flex items-center gap-2.5 overflow-clip rounded-vm-lg py-2.5 ps-2.5 pe-3.5"
      style={{ background: occasionBackground(theme, 'card'), color: theme.ink }}
    >
      <OccasionScene theme={theme} size={56} open={open} still />
      <div className="min-w-0 flex-1">
        <p className="font-bold text-[14px] leading-6">{children}</p>
        <p className="text-pretty text-[12px] leading-5" style={{ color: theme.mut }}>
          {line}
        </p>
      </div>
      {!open && <Icon name="fwd" size={18} strokeWidth={2.4} className="shrink-0" />}
    </div>
  )
}
