/*
 * Lists the members with their focus time this week and lets a permitted viewer remove others. The
 * first tap on a row's cross arms that row, which swaps the cross for a confirming button; the
 * second tap calls `onRemove`. The list itself sends nothing and changes only when the parent
 * passes new `members`.
 */
import { useState } from 'react'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { GroupMember } from '../../data/groups'
import { personName, studyDurationText } from '../../data/roomPeople'

interface GroupMemberListProps {
  members: readonly GroupMember[]
  canRemove: boolean
  /**
   * Disables the confirming button while a call is running. A row can still be armed meanwhile.
   */
  busy: boolean
  onRemove: (member: GroupMember) => void
}

/** Removing somebody takes two taps. */
export function GroupMemberList({ members, canRemove, busy, onRemove }: GroupMemberListProps) {
  // A single id, so arming one member disarms the one before. It isn't reset after `onRemove`: if
  // the removal fails, the row stays armed for another try.
  const [armedId, setArmedId] = useState<string | null>(null)
  return (
    <ul className="flex flex-col">
      {members.map(member => (
        <li key={member.id} className="flex min-h-14 items-center gap-3 border-line border-b py-2 last:border-b-0">
          <AvatarPortrait config={member.avatar} size={36} animated={false} className="rounded-full" />
          <span className="min-w-0 flex-1">
            <span className="flex items-baseline gap-1.5 font-bold text-[13.5px] text-ink">
              <span className="min-w-0 truncate">{personName(member)}</span>
              {member.is_owner && <span className="shrink-0 text-[11.5px] text-brand-text">سازنده</span>}
            </span>
            <span className="block text-[11.5px] text-mut">این هفته {studyDurationText(member.week_seconds)}</span>
          </span>
          {canRemove &&
            !member.is_self &&
            (member.id === armedId ? (
              <Button variant="danger" size="sm" disabled={busy} onClick={() => onRemove(member)}>
                بیرونش کن
              </Button>
            ) : (
              <IconButton
                label={`بیرون کردن ${member.first_name} از گروه`}
                tone="plain"
                className="text-faint"
                onClick={() => setArmedId(member.id)}
              >
                <Icon name="x" size={16} strokeWidth={2.4} />
              </IconButton>
            ))}
        </li>
      ))}
    </ul>
  )
}
