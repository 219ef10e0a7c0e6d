/*
 * Shows a group's invite code and members, and gives its owner the goal, the name, the emoji and
 * the removal of members. The group on display comes from `detail`; only the typed name, the emoji
 * and the busy flag are kept here. A successful change hands the server's reply to `onChanged`,
 * and the parent passes it back as the new `detail`. A failed call goes through `recover`, which
 * fetches the group to find out what really happened. When the group is gone, `onGone` tells the
 * parent.
 */
import { type ReactNode, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast } from '@/ui/toast/toast'
import {
  deleteGroup,
  fetchGroup,
  formatGroupCode,
  type GroupReply,
  leaveGroup,
  removeGroupMember,
  renewGroupCode,
  updateGroup,
} from '../../data/groups'
import { isGoneError } from '../../data/roomQueries'
import { GroupEmojiPicker } from '../GroupEmojiPicker'
import { GroupNameField, readGroupName } from '../GroupNameField'
import { showGroupFailure } from '../groupToasts'
import { forgetGroup, rememberGroup } from '../useLostGroups'
import { GroupGoalPicker } from './GroupGoalPicker'
import { GroupLeaveButtons } from './GroupLeaveButtons'
import { GroupMemberList } from './GroupMemberList'

export interface GroupSettingsBodyProps {
  detail: GroupReply
  emojis: readonly string[]
  /** Weekly goals in hours, and the afarin for each. */
  presets: readonly number[]
  rewards: readonly number[]
  onClose: () => void
  onChanged: (reply: GroupReply) => void
  onGone: (groupId: string) => void
}

export function GroupSettingsBody(props: GroupSettingsBodyProps) {
  const { detail, emojis, presets, rewards, onClose, onChanged, onGone } = props
  const { group, members } = detail
  const { id, is_owner, goal } = group
  // The initial values are read only on mounting. A new code or goal therefore keeps what the
  // owner has typed, while a rename changes the key in `GroupSettingsSheet` and mounts a fresh
  // body.
  const [typed, setTyped] = useState(group.name)
  const [emoji, setEmoji] = useState(group.emoji)
  const [isBusy, setBusy] = useState(false)
  // Falsy when the typed text can't serve as a name, which disables saving.
  const name = readGroupName(typed)
  // Spaces around the name don't count as a change, so they alone don't bring up the save button.
  const isChanged = typed.trim() !== group.name || emoji !== group.emoji

  /**
   * A call may have worked although its answer was lost. The code in this sheet, for one, may be the old one then. So
   * `hasWorked` looks for the call's effect in the group as the server has it now.
   */
  async function recover(error: unknown, hasWorked?: (found: GroupReply) => boolean, failure?: string) {
    // `isGoneError` serves as the catch handler, so `found` has three forms: the reply, true if
    // the group is gone, or false if the fetch failed for another reason.
    const found = await fetchGroup(id).catch(isGoneError)
    if (found === true) return onGone(id)
    if (found) onChanged(found)
    // The student is told that leaving has failed, so the group's end would be news to them again.
    else rememberGroup(group)
    // The failure is shown if the fetch failed, if the caller gave no check, or if the check finds
    // no effect. With AAAA1111 on display and BBBB2222 found, a renewal has worked and no error
    // appears.
    if (!found || !hasWorked?.(found)) showGroupFailure(error, failure)
  }

  // Takes a call that has already started and keeps the buttons disabled until its follow-up or
  // its recovery is over.
  async function run<Answer>(
    call: Promise<Answer>,
    follow: (answer: Answer) => void,
    hasWorked?: (found: GroupReply) => boolean,
  ) {
    setBusy(true)
    // With two arguments to `then`, `recover` handles only a failure of the call, not an error
    // thrown by `follow`.
    await call.then(follow, error => recover(error, hasWorked))
    setBusy(false)
  }

  const renewCode = () =>
    run(
      renewGroupCode(id),
      reply => {
        onChanged(reply)
        showToast.success('لینک تازه ساخته شد؛ لینک قبلی دیگه کار نمی‌کنه.')
      },
      found => found.group.invite_code !== group.invite_code,
    )

  // Doesn't go through `run`, so the other buttons stay usable and a second goal can be picked
  // before the first is answered. The error branch makes the promise resolve after a refusal too,
  // which `GroupGoalPicker` needs to drop its pending pick.
  const pickGoal = (hours: number) =>
    updateGroup(id, { goal_hours: hours }).then(onChanged, error =>
      recover(error, found => found.group.goal.hours === hours, 'هدف ذخیره نشد؛ دوباره امتحان کن.'),
    )

  const leave = (isForAll: boolean) => {
    // Forgotten before the call, so that the student's own leaving isn't announced as a lost
    // group. If leaving fails and the group can't be fetched, `recover` remembers it again.
    forgetGroup(id)
    // No check is passed: if the group can still be fetched, leaving has failed. If it is gone,
    // `recover` calls `onGone` without an error.
    return run(isForAll ? deleteGroup(id) : leaveGroup(id), () => {
      showToast.success(isForAll ? 'گروه پاک شد.' : 'از گروه اومدی بیرون.')
      onGone(id)
    })
  }

  return (
    <>
      <SheetHeader
        title={`${group.emoji} ${group.name}`}
        subtitle={is_owner ? 'کد دعوت، هدف هفته، اعضا و تنظیمات' : 'کد دعوت و اعضای گروه'}
        onClose={onClose}
      />
      <ScrollColumn className="gap-5 px-4.5">
        <div className="flex items-center gap-3 rounded-vm-lg bg-sunk px-3.5 py-3 inset-ring inset-ring-line">
          <p className="min-w-0 flex-1">
            <span className="block text-[11.5px] text-mut">کد گروه</span>
            <bdi dir="ltr" className="block select-all font-black font-mono text-[20px] text-ink tracking-[0.14em]">
              {formatGroupCode(group.invite_code)}
            </bdi>
          </p>
          {is_owner && (
            <Button isFinal variant="ghost" size="sm" disabled={isBusy} onClick={renewCode}>
              لینک تازه
            </Button>
          )}
        </div>
        {is_owner && (
          <GroupGoalPicker
            hours={goal.hours}
            presets={presets}
            rewards={rewards}
            weekSeconds={goal.week_seconds}
            onPick={pickGoal}
          />
        )}
        <SettingsBlock title={toPersianDigits(`اعضا (${group.member_count} از ${group.max_members})`)}>
          <GroupMemberList
            members={members}
            canRemove={is_owner}
            busy={isBusy}
            onRemove={member =>
              run(
                removeGroupMember(id, member.id),
                onChanged,
                found => !found.members.some(({ id }) => id === member.id),
              )
            }
          />
        </SettingsBlock>
        {is_owner && (
          <SettingsBlock title="اسم و شکلک">
            <GroupNameField aria-label="اسم گروه" value={typed} onChange={setTyped} />
            <GroupEmojiPicker emojis={emojis} value={emoji} onChange={setEmoji} />
            {isChanged && (
              <Button
                block
                disabled={isBusy || !name}
                onClick={() =>
                  name &&
                  run(
                    updateGroup(id, { name, emoji }),
                    onChanged,
                    found => found.group.name === name && found.group.emoji === emoji,
                  )
                }
              >
                ذخیره
              </Button>
            )}
          </SettingsBlock>
        )}
        <GroupLeaveButtons isOwner={is_owner} isAlone={group.member_count <= 1} busy={isBusy} onLeave={leave} />
      </ScrollColumn>
    </>
  )
}

/**
 * The title is both the visible heading and the section's accessible name.
 */
const SettingsBlock = ({ title, children }: { title: string; children: ReactNode }) => (
  <section aria-label={title} className="flex flex-col gap-2.5">
    <h3 className="font-extrabold text-[14px] text-ink">{title}</h3>
    {children}
  </section>
)
