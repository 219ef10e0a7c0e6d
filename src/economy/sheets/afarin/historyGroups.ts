import { joinParts, spanText } from '@/core/format/lines'
import { datePartsOf, formatTimeOfDay } from '@/core/format/times'
import { localDaysBetween, localMidnight } from '@/core/time/localDays'
import { type AfarinEntry, parseServerTime } from '../../economyRecords'

/** Neighbouring entries of one rule and one sign, which are shown as one row under one title. */
export interface AfarinRun extends Pick<AfarinEntry, 'kind' | 'rule' | 'label' | 'amount'> {
  key: string
  /** Newest first. */
  events: AfarinEntry[]
  /** The times of the newest and of the oldest entry. */
  last: number
  first: number
}

export interface AfarinDayGroup {
  key: string
  /** The device's midnight at which the day began. */
  start: number
  net: number
  runs: AfarinRun[]
}

/** The titles of the ways to earn, by rule. */
export type WayTitles = ReadonlyMap<string, string>

/** Groups entries, newest first, by the device's days and within a day into runs. */
export function groupAfarinHistory(entries: AfarinEntry[], titles: WayTitles) {
  const days: AfarinDayGroup[] = []
  for (const entry of entries) {
    const time = parseServerTime(entry.at)
    const date = new Date(time)
    const key = `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`
    if (days.at(-1)?.key !== key) days.push({ key, start: localMidnight(time), net: 0, runs: [] })
    const day = days.at(-1)!
    day.net += entry.amount
    const run = day.runs.at(-1)
    if (run && isAlike(run, entry, titles)) {
      run.amount += entry.amount
      run.events.push(entry)
      run.first = time
    } else {
      const { id, kind, rule, label, amount } = entry
      day.runs.push({ key: id, kind, rule, label, amount, events: [entry], last: time, first: time })
    }
  }
  return days
}

/** Different labels need a title that stands for all of them. What was bought has none. */
const isAlike = (run: AfarinRun, entry: AfarinEntry, titles: WayTitles) =>
  run.rule === entry.rule &&
  Math.sign(run.amount) === Math.sign(entry.amount) &&
  (run.label === entry.label || titles.has(entry.rule ?? ''))

export const hasMixedLabels = (run: AfarinRun) => run.events.some(entry => entry.label !== run.label)

export const runTitle = (run: AfarinRun, titles: WayTitles) =>
  (hasMixedLabels(run) && run.rule && titles.get(run.rule)) || run.label

export function runTimeText({ first, last }: AfarinRun) {
  return spanText(formatTimeOfDay(first), formatTimeOfDay(last))
}

export function historyDayName(start: number, now = Date.now()) {
  const daysAgo = localDaysBetween(start, now)
  if (daysAgo <= 0) return 'امروز'
  if (daysAgo === 1) return 'دیروز'
  const isOtherYear = new Date(start).getFullYear() !== new Date(now).getFullYear()
  try {
    // The parts are joined by hand, because `Intl` puts the year first and the weekday last when it has both.
    const format = new Intl.DateTimeFormat('fa-IR-u-ca-persian', { dateStyle: 'full' })
    const { weekday, day, month, year } = datePartsOf(format, start)
    return joinParts([daysAgo < 7 && weekday, day, month, isOtherYear && year], ' ')
  } catch {
    return ''
  }
}
