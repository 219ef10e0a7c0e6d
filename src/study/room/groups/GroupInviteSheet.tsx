/*
 * Takes a group code stored on the device, asks the server what it leads to, and offers the
 * student to join. A code the student is already a member for skips the sheet and goes straight to
 * `onJoined`; a code that is gone shows a short notice instead. The stored code is the shared
 * state: it is cleared when the matter is settled, and kept after other failures so that a later
 * run of the effect can try again.
 */
import { useMutation } from '@tanstack/react-query'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { toPersianDigits } from '@/core/format/persian'
import { clearPendingGroupCode, readPendingGroupCode } from '@/economy/pendingCodes'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { fetchGroupInvite, type GroupInvitePreview, type GroupReply, joinGroup } from '../data/groups'
import { isGoneError } from '../data/roomQueries'
import { showGroupFailure, showGroupJoined } from './groupToasts'

/**
 * Either an invitation that can be accepted or the text to show for a dead one. The contents tell
 * them apart by the key that is present.
 */
type Invite = { code: string; preview: GroupInvitePreview } | { gone: string }

interface GroupInviteSheetProps {
  enabled: boolean
  /** The reply is null when the student was in the group already. */
  onJoined: (reply: GroupReply | null, groupId: string) => void
}

/** Shows the invitation of a link that opened the app. Its code waits on the device until the student gets here. */
export function GroupInviteSheet({ enabled, onJoined }: GroupInviteSheetProps) {
  // `invite` alone decides whether the drawer is open. What it contains comes from `shown`, since
  // `invite` is already null when the drawer starts to close.
  const [invite, setInvite] = useState<Invite | null>(null)
  const shown = useLastShown(invite)

  // Closing counts as an answer, so the code goes too. If it stayed, the next run of the effect
  // would bring the same invitation back.
  function dismiss() {
    clearPendingGroupCode()
    setInvite(null)
  }

  // An effect event sees the `onJoined` of the latest render without being a dependency, so a new
  // callback from the parent doesn't fetch the preview again. A member whose preview has no group
  // id still gets the sheet, as there is no group to go to.
  const receive = useEffectEvent((code: string, preview: GroupInvitePreview) => {
    if (!preview.is_member || !preview.group_id) return setInvite({ code, preview })
    clearPendingGroupCode()
    onJoined(null, preview.group_id)
  })

  // Runs on mount and whenever `enabled` changes, not when a code is stored. A code that arrives
  // while `enabled` stays true waits for the next change.
  useEffect(() => {
    const code = enabled ? readPendingGroupCode() : null
    if (!code) return
    let isOver = false
    // The sheet may be open already when the app comes back to the front, and the student may close it before this answer.
    const isDue = () => !isOver && readPendingGroupCode() === code
    fetchGroupInvite(code).then(
      preview => isDue() && receive(code, preview),
      error => {
        // Any other failure leaves the code where it is, to be tried again the next time.
        if (!isDue() || !isGoneError(error)) return
        clearPendingGroupCode()
        setInvite({ gone: describeError(error, 'این لینک گروه دیگه کار نمی‌کنه.') })
      },
    )
    // After this an answer still on its way is dropped, and its code stays stored for the next
    // run.
    return () => {
      isOver = true
    }
  }, [enabled])

  const { mutate, isPending } = useMutation({
    mutationFn: joinGroup,
    networkMode: 'always',
    // The sheet is closed and the code cleared before the parent hears of the new group. On a
    // failure neither happens, so the button can be pressed again.
    onSuccess(reply) {
      dismiss()
      showGroupJoined(reply)
      onJoined(reply, reply.group.id)
    },
    onError: error => showGroupFailure(error),
  })

  return (
    <StudyDrawer open={invite !== null} onOpenChange={isOpen => isOpen || dismiss()} title="دعوت به گروه مطالعه">
      <div
        dir="rtl"
        className="flex flex-col items-center gap-2.5 px-6 pt-3 pb-[max(20px,var(--study-safe-area-bottom))] text-center"
      >
        {shown && 'gone' in shown && (
          <>
            <InviteTile>
              <Icon name="link" size={28} className="text-mut" />
            </InviteTile>
            <p className="text-pretty py-2 font-bold text-[14px] text-ink leading-7">{shown.gone}</p>
            <Button block variant="secondary" size="lg" onClick={dismiss}>
              باشه
            </Button>
          </>
        )}
        {shown && 'preview' in shown && (
          <>
            <InviteTile>{shown.preview.emoji}</InviteTile>
            <h2 className="font-black text-[19px] text-ink">{shown.preview.name}</h2>
            <p className="text-[12.5px] text-mut">
              {shown.preview.owner_name} ساختتش • {toPersianDigits(shown.preview.member_count)} نفر
            </p>
            <p className="max-w-80 text-pretty pb-2 text-[13px] text-mut leading-7">
              با هم یه هدف هفتگی دارید و جدول امروزِ خودتون رو می‌بینید. تو گروه فقط اسم کوچیک، آواتار و دقیقه‌های
              درس‌خوندنت دیده می‌شه.
            </p>
            {shown.preview.full ? (
              <p className="font-extrabold text-[14px] text-danger">این گروه پره.</p>
            ) : (
              <Button isFinal block size="lg" loading={isPending} onClick={() => mutate(shown.code)}>
                {isPending ? 'در حال رفتن…' : 'بیا تو گروه'}
              </Button>
            )}
            <Button variant="ghost" size="sm" isFinal onClick={dismiss}>
              الان نه
            </Button>
          </>
        )}
      </div>
    </StudyDrawer>
  )
}

const InviteTile = ({ children }: { children: ReactNode }) => (
  <span className="grid size-16 place-items-center rounded-vm-xl bg-brand-quiet text-[32px] leading-none">
    {children}
  </span>
)
