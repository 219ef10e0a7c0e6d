/*
 * Shows one group, kept up to date by polling while it is visible, or what stands in for it: an
 * empty state, a skeleton or a failure. One query supplies both the header and the board, so the
 * two are from the same reply. Effects react to what the polling brings: a new version of the
 * group goes to `celebrateGroupGoal`, and a 404 tells the parent that the group is gone.
 */
import { skipToken, useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'
import { showToast } from '@/ui/toast/toast'
import { fetchGroup, type GroupReply, groupQueryKey, type StudyGroup } from '../data/groups'
import { isGoneError, liveRoomQuery } from '../data/roomQueries'
import { celebrateGroupGoal } from './celebrateGroupGoal'
import { GroupBoardView } from './GroupBoardView'
import { GroupHeader } from './GroupHeader'
import { GroupsEmptyState } from './GroupsEmptyState'
import type { GroupAddMode } from './GroupTabs'
import { shareGroupInvite } from './shareGroupInvite'

interface GroupViewProps {
  /** Null when the student is in no group. */
  groupId: string | null
  visible: boolean
  now: number
  onCreate: (mode: GroupAddMode) => void
  onManage: (reply: GroupReply) => void
  /** The group was deleted, or its owner has removed the student. */
  onGone: (groupId: string) => void
}

export function GroupView({ groupId, visible, now, onCreate, onManage, onGone }: GroupViewProps) {
  const [isSharing, setSharing] = useState(false)
  // Without a group the query is disabled, and `skipToken` spares `fetchGroup` from ever being
  // typed for null.
  const { data, error } = useQuery({
    ...liveRoomQuery(visible && groupId !== null),
    queryKey: groupQueryKey(groupId ?? ''),
    queryFn: groupId === null ? skipToken : () => fetchGroup(groupId),
  })
  const group = data?.group
  // Runs for the first reply and again when the group changes. React Query keeps the old object
  // when a poll brings equal data, so such polls don't run it.
  useEffect(() => {
    if (group) celebrateGroupGoal(group)
  }, [group])

  const isGone = isGoneError(error)
  // Reads the current `groupId` and `onGone`, so the effect below can depend on `isGone` alone and
  // not run at each render.
  const leave = useEffectEvent(() => groupId !== null && onGone(groupId))
  useEffect(() => {
    if (isGone) leave()
  }, [isGone])

  async function invite(group: StudyGroup) {
    setSharing(true)
    const result = await shareGroupInvite(group)
    setSharing(false)
    // Any other result passes without a message.
    if (result === 'copied') showToast.success('لینک گروه کپی شد؛ برای دوستت بفرستش.')
    if (result === 'failed') showToast.error('نشد لینک رو بفرستیم؛ کد گروه رو از تنظیمات گروه بردار.')
  }

  if (groupId === null) return <GroupsEmptyState onCreate={onCreate} />
  // Data comes before the error: when a later poll fails, the last known group stays on screen.
  // The failure card is only for a group that has never loaded.
  if (!data) return error ? <GroupFailure error={error} /> : <Skeleton rounded="lg" className="h-65" />
  return (
    <>
      <GroupHeader
        group={data.group}
        now={now}
        sharing={isSharing}
        onInvite={() => void invite(data.group)}
        onManage={() => onManage(data)}
      />
      <GroupBoardView board={data.board} now={now} />
      {data.group.member_count === 1 && (
        <p className="text-pretty px-4 text-center text-[12px] text-mut leading-6">
          فعلاً فقط خودتی. لینک گروه رو برای دوستات بفرست؛ هر کس که با لینکت ثبت‌نام کنه هدیهٔ دعوت هم می‌گیره.
        </p>
      )}
    </>
  )
}

/**
 * Has no retry button because the polling tries again by itself, as the fallback text says.
 */
const GroupFailure = ({ error }: { error: Error }) => (
  <Card pad="lg" role="status" className="flex flex-col items-center gap-2 py-8 text-center">
    <Icon name="cloudoff" size={26} className="text-faint" />
    <p className="text-pretty font-bold text-[13px] text-mut leading-7">
      {describeError(error, 'به گروه وصل نشدیم؛ خودش دوباره امتحان می‌کنه.')}
    </p>
  </Card>
)
