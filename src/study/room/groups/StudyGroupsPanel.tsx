/*
 * Shows the tabs of the study room's crowd and, on the group tab, the chosen group. The list of
 * the student's groups is fetched while the room is visible and decides which id is really shown.
 * Replies from creating, joining or changing a group pass through `apply`, which writes them to
 * the query cache that the list is read from. `forget` runs when a group turns out to be gone. The
 * sheets stay mounted beside the tabs, and state here opens the create and settings sheets.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'
import { NotArrived } from '@/ui/surfaces/NotArrived'
import { applyGroupReply, defaultGroupEmojis, fetchMyGroups, type GroupReply, myGroupsQueryKey } from '../data/groups'
import type { CrowdTabState } from '../screen/useCrowdTab'
import { GroupCreateJoinSheet } from './GroupCreateJoinSheet'
import { GroupInviteSheet } from './GroupInviteSheet'
import { type GroupAddMode, GroupTabs } from './GroupTabs'
import { GroupView } from './GroupView'
import { GroupSettingsSheet } from './settings/GroupSettingsSheet'
import { rememberGroup, useLostGroups } from './useLostGroups'

interface StudyGroupsPanelProps {
  crowd: CrowdTabState
  /** True while the student can see the study room. */
  visible: boolean
  /** The room's clock, which ticks every 30 seconds. */
  now: number
}

/** The tabs between everybody's race and the student's groups, and the chosen group. */
export function StudyGroupsPanel({ crowd, visible, now }: StudyGroupsPanelProps) {
  const cache = useQueryClient()
  const { tab, choose } = crowd
  const [adding, setAdding] = useState<GroupAddMode | null>(null)
  // Closing the settings sheet leaves this reply in place and only clears `isManaging`, so the
  // sheet's content does not vanish with the closing.
  const [managed, setManaged] = useState<GroupReply | null>(null)
  const [isManaging, setManaging] = useState(false)
  const {
    data: list,
    errorUpdateCount,
    refetch,
  } = useQuery({
    ...failsAtOnce,
    queryKey: myGroupsQueryKey,
    queryFn: fetchMyGroups,
    enabled: visible,
    staleTime: 30_000,
    refetchInterval: visible && 60_000,
  })
  useLostGroups(list?.items)
  const groups = list?.items ?? []
  const isListed = groups.some(({ id }) => id === crowd.groupId)
  // Until the list has come, the remembered choice is trusted. After that, an id that isn't listed
  // gives way to the first group: with a choice of c and a list of a and b, a is shown. An empty
  // list gives null.
  const groupId = !list || isListed ? crowd.groupId : (groups[0]?.id ?? null)
  // An empty emoji list counts as no list, so the pickers get the defaults.
  const emojis = list?.emojis.length ? list.emojis : defaultGroupEmojis

  function apply(reply: GroupReply) {
    rememberGroup(reply.group)
    void applyGroupReply(cache, reply)
  }

  // Creating always brings a reply. An invite may bring only an id; the cache is then updated
  // without a group and the id is chosen all the same.
  function open(reply: GroupReply | null, id: string) {
    setAdding(null)
    if (reply) apply(reply)
    else void applyGroupReply(cache, null)
    choose('group', id)
  }

  // The answer about a group may come when the student has gone on to another one.
  const forget = useLatestCallback((id: string) => {
    // The sheet closes only if it shows the lost group, since another one may be open by now.
    if (managed?.group.id === id) setManaging(false)
    void applyGroupReply(cache, null, id)
    // The tab stays as it is. Clearing the id lets `groupId` above fall back to a listed group.
    if (groupId === id) choose(tab, null)
  })

  return (
    <>
      <GroupTabs
        tab={tab}
        groups={groups}
        groupId={groupId}
        canAdd={groups.length < (list?.max_per_student ?? 5)}
        onTab={choose}
        onGroup={id => choose('group', id)}
        onAdd={setAdding}
      />
      {tab === 'group' &&
        (!list && groupId === null ? (
          <MissingGroups hasFailed={errorUpdateCount > 0} onRetry={refetch} />
        ) : (
          <GroupView
            key={groupId}
            groupId={groupId}
            visible={visible}
            now={now}
            onCreate={setAdding}
            onManage={reply => {
              setManaged(reply)
              setManaging(true)
            }}
            onGone={forget}
          />
        ))}
      <GroupCreateJoinSheet
        mode={adding}
        emojis={emojis}
        onClose={() => setAdding(null)}
        onDone={reply => open(reply, reply.group.id)}
      />
      <GroupSettingsSheet
        open={isManaging}
        detail={managed}
        emojis={emojis}
        presets={list?.goal_presets ?? []}
        rewards={list?.goal_rewards ?? []}
        onClose={() => setManaging(false)}
        onChanged={reply => {
          // A late reply about another group must not replace the one in the sheet, but `apply`
          // still puts it in the cache.
          setManaged(shown => (shown?.group.id === reply.group.id ? reply : shown))
          apply(reply)
        }}
        onGone={forget}
      />
      <GroupInviteSheet enabled={visible} onJoined={open} />
    </>
  )
}

/** Until the list has come, a new device can't tell whether the student is in a group. */
const MissingGroups = ({ hasFailed, onRetry }: { hasFailed: boolean; onRetry: () => Promise<unknown> }) =>
  hasFailed ? (
    <Card pad="none">
      <NotArrived title="گروه‌هات نرسید" onRetry={onRetry} />
    </Card>
  ) : (
    <Skeleton rounded="lg" className="h-55" />
  )
