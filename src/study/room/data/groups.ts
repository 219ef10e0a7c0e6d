import type { QueryClient } from '@tanstack/react-query'
import { z } from 'zod'
import { avatarFieldSchema } from '@/avatar/data/avatar'
import { atLeastOne, count, counted, off, text, textOrNull } from '@/core/records/fields'
import { studyBoardSchema } from '../../data/records/room'
import { readRoom, sendRoom } from './readRoom'

const studyGroupSchema = z.object({
  id: text,
  name: text,
  emoji: text,
  is_owner: off,
  member_count: atLeastOne.default(1),
  max_members: atLeastOne.default(20),
  invite_code: text,
  /** Opens the app with the invite code. */
  link: text,
  goal: z.object({
    /** What the members want to study together in a week. */
    hours: count,
    week_seconds: counted,
    week_start: text,
    ends_at: text,
    reached: off,
    /** Afarin for each member who studies for `min_seconds` in the week in which the group gets there. */
    reward: counted,
    /** What this student has got of it. */
    paid_me: counted,
    min_seconds: counted,
  }),
  streak: z.object({
    days: counted,
    /** True when today counts already. */
    today: off,
    /** How many members have studied for `min_seconds` today, and how many have to. */
    today_done: counted,
    today_needed: count.default(1),
    min_seconds: counted,
  }),
})
export type StudyGroup = z.infer<typeof studyGroupSchema>

export const groupListSchema = z.object({
  items: z.array(studyGroupSchema).default([]),
  max_per_student: count.default(5),
  emojis: z.array(text).default([]),
  /** Hours a week, with the afarin for each of them at the same place in `goal_rewards`. */
  goal_presets: z.array(count).default([]),
  goal_rewards: z.array(count).default([]),
})
export type GroupList = z.infer<typeof groupListSchema>

const groupMemberSchema = z.object({
  id: text,
  first_name: text,
  avatar: avatarFieldSchema,
  is_owner: off,
  is_self: off,
  week_seconds: counted,
})
export type GroupMember = z.infer<typeof groupMemberSchema>

export const groupReplySchema = z.object({
  group: studyGroupSchema,
  members: z.array(groupMemberSchema).default([]),
  board: studyBoardSchema,
})
export type GroupReply = z.infer<typeof groupReplySchema>

export const groupInvitePreviewSchema = z.object({
  name: text,
  emoji: text,
  member_count: count,
  max_members: count,
  owner_name: text,
  is_member: off,
  full: off,
  group_id: textOrNull,
})
export type GroupInvitePreview = z.infer<typeof groupInvitePreviewSchema>

const groupsQueryKey = ['study', 'groups'] as const
export const myGroupsQueryKey = [...groupsQueryKey, 'mine'] as const
export const groupQueryKey = (id: string) => [...groupsQueryKey, 'one', id] as const

/** Offered when the server names none. */
export const defaultGroupEmojis = ['📚', '🚀', '🔥', '🧠', '⚡', '🌱', '🎯', '🦉']

const pathOf = (id: string) => `groups/${encodeURIComponent(id)}`
const sendGroup = async (...call: Parameters<typeof sendRoom>) => groupReplySchema.parse(await sendRoom(...call))

export const fetchMyGroups = () => readRoom(groupListSchema, 'groups')
export const fetchGroup = (id: string) => readRoom(groupReplySchema, pathOf(id))
export const fetchGroupInvite = (code: string) =>
  readRoom(groupInvitePreviewSchema, `groups/invite/${encodeURIComponent(code)}`)

export const createGroup = (name: string, emoji: string) => sendGroup('POST', 'groups', { name: name.trim(), emoji })
export const joinGroup = (code: string) => sendGroup('POST', 'groups/join', { code })
export const updateGroup = (id: string, changes: { name: string; emoji: string } | { goal_hours: number }) =>
  sendGroup('PATCH', pathOf(id), changes)
export const renewGroupCode = (id: string) => sendGroup('POST', `${pathOf(id)}/code`)
export const removeGroupMember = (id: string, memberId: string) =>
  sendGroup('DELETE', `${pathOf(id)}/members/${encodeURIComponent(memberId)}`)
export const leaveGroup = (id: string) => sendRoom('POST', `${pathOf(id)}/leave`)
export const deleteGroup = (id: string) => sendRoom('DELETE', pathOf(id))

/**
 * Caches what a call on a group returned, and forgets a group that is gone. The list of groups changes at once too, or
 * the room would show another group until the list is there again.
 */
export async function applyGroupReply(cache: QueryClient, reply: GroupReply | null, goneId?: string) {
  const changed = reply ? groupQueryKey(reply.group.id) : null
  // Answers that are still under way may be older than this one.
  await Promise.all([changed, myGroupsQueryKey].map(queryKey => queryKey && cache.cancelQueries({ queryKey })))
  if (changed) cache.setQueryData(changed, reply)
  cache.setQueryData<GroupList>(
    myGroupsQueryKey,
    list => list && { ...list, items: changeList(list.items, reply, goneId) },
  )
  if (goneId) cache.removeQueries({ queryKey: groupQueryKey(goneId) })
  void cache.invalidateQueries({ queryKey: myGroupsQueryKey })
}

function changeList(groups: StudyGroup[], reply: GroupReply | null, goneId?: string) {
  const kept = groups.filter(({ id }) => id !== goneId)
  if (!reply) return kept
  const { group } = reply
  return kept.some(({ id }) => id === group.id)
    ? kept.map(old => (old.id === group.id ? group : old))
    : [...kept, group]
}

/** Splits a code of eight characters in the middle, as it is easier to read out. */
export const formatGroupCode = (code: string) => (code.length === 8 ? `${code.slice(0, 4)} ${code.slice(4)}` : code)
