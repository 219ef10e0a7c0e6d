import { matchesQuery } from '@/books/store/bookLookup'
import { toPersianDigits } from '@/core/format/persian'
import { minuteMs } from '@/core/time/durations'
import { localDaysBetween } from '@/core/time/localDays'
import type { ChatThread } from '../../chat/threads'

interface HistoryGroup {
  label: string
  threads: ChatThread[]
}

/** A conversation in which nothing was asked yet is no entry of the history. */
export const listedThreads = (threads: readonly ChatThread[]) => threads.filter(({ messages }) => messages.length > 0)

/** Groups the conversations that match the search by day, the most recently updated first. */
export function groupThreads(threads: readonly ChatThread[], query: string, now: number): HistoryGroup[] {
  const found = threads
    .filter(({ title, book, scope }) => matchesQuery(`${title} ${book ?? ''} ${scope ?? ''}`, query))
    .sort((a, b) => b.updatedAt - a.updatedAt)
  const daysAgo = ({ updatedAt }: ChatThread) => localDaysBetween(updatedAt, now)
  return [
    { label: 'امروز', threads: found.filter(thread => daysAgo(thread) <= 0) },
    { label: 'دیروز', threads: found.filter(thread => daysAgo(thread) === 1) },
    { label: 'قبل‌تر', threads: found.filter(thread => daysAgo(thread) > 1) },
  ].filter(group => group.threads.length > 0)
}

export function threadAge(updatedAt: number, now: number) {
  const minutes = Math.floor((now - updatedAt) / minuteMs)
  const days = localDaysBetween(updatedAt, now)
  if (minutes < 2) return 'همین الان'
  if (minutes < 60) return `${toPersianDigits(minutes)} دقیقه پیش`
  if (days <= 0) return `${toPersianDigits(Math.floor(minutes / 60))} ساعت پیش`
  return days === 1 ? 'دیروز' : `${toPersianDigits(days)} روز پیش`
}
