/*
 * Puts together the content of the league's sheet, from the header down to the ways to earn
 * afarin. Tier, names, time left and progress are derived once here and handed down, so the parts
 * agree with each other. Having joined decides between the table and an invitation, and for a
 * student who isn't in yet the start day decides what that invitation says.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { LeagueState } from '../../data/records/room'
import { leagueDisplayTier, leagueTierName } from '../data/leagueTiers'
import type { RoomActivity } from '../presence/ownPresence'
import { EarnAfarinBox } from './EarnAfarinBox'
import { LeagueHeader } from './LeagueHeader'
import { LeagueRules } from './LeagueRules'
import { LeagueSelfCard } from './LeagueSelfCard'
import { LeagueTable } from './LeagueTable'
import { leagueProgress, nextTierName, timeLeftText } from './leagueProgress'

interface LeagueDetailsProps {
  /** True while the sheet is open. */
  open: boolean
  league: LeagueState
  now: number
  /**
   * Null means that the student isn't doing anything in the room. It replaces `here` and
   * `activity` in the student's own row, and leaves the other rows as the server sent them.
   */
  doing: RoomActivity | null
  /**
   * Handed on to EarnAfarinBox, which has no quiz button without it.
   */
  onAskQuiz?: () => void
}

/** The league as its sheet explains it, from the student's place to the ways to a better one. */
export function LeagueDetails({ open, league, now, doing, onAskQuiz }: LeagueDetailsProps) {
  const { joined, newcomer, newcomer_start, size, starts_at } = league
  const tier = leagueDisplayTier(league)
  const name = leagueTierName(tier, league.tiers)
  const next = nextTierName(league)
  const left = timeLeftText(league.ends_at, now)
  // Falsy if there is no start, and also if it can't be read as a date. Both cases end in the
  // texts that do without a day.
  const startDay = starts_at && weekdayName(starts_at)
  // The local timer knows sooner than the server what the student is doing.
  const members = league.items.map(item => (item.is_self ? { ...item, here: doing !== null, activity: doing } : item))
  // Takes `members` and not the league's own items, so that the student's card and the table are
  // based on the same rows.
  const progress = joined ? leagueProgress(members, league) : null

  const memberCount = toPersianDigits(size)
  // Having joined is asked first, so a start day matters only to a student who isn't in yet. With
  // a size of 30, a newcomer reads of 30 newcomers and another member of 30 people at their level.
  const subtitle = joined
    ? newcomer
      ? `${memberCount} نفر تازه‌وارد، این هفته`
      : `${memberCount} نفر هم‌سطح تو، این هفته`
    : startDay
      ? `لیگ تازه‌واردهات از ${startDay} شروع می‌شه`
      : `هنوز وارد نشدی؛ ${left} تا پایان هفته`

  return (
    <>
      <LeagueHeader tier={tier} tiers={league.tiers} bars={league.bars} subtitle={subtitle} />
      {progress && <LeagueSelfCard league={league} progress={progress} next={next} left={left} />}
      {joined ? (
        <LeagueTable league={league} members={members} now={now} />
      ) : (
        <p className="px-1 text-pretty text-[13.5px] text-mut leading-[1.9]">
          {startDay
            ? `از ${startDay} با بچه‌هایی که همین هفته اومدن یه لیگ تازه‌واردها شروع می‌کنی، همه با ${toPersianDigits(newcomer_start)} آفرین. تا اون موقع یه دور با اپ آشنا شو.`
            : 'اولین آفرینی که این هفته با درس خوندن بگیری، واردت می‌کنه به یه گروه از بچه‌های هم‌سطحت. تا جمعه نیمه‌شب هر کی آفرین بیشتری بگیره بالاتره.'}
        </p>
      )}
      <LeagueRules league={league} name={name} next={next} />
      <EarnAfarinBox open={open} counted={league.counted_rules} onAskQuiz={onAskQuiz} />
      <p className="px-1 text-pretty text-[11.5px] text-faint leading-[1.9]">
        مساوی‌ها هم‌رتبه‌ان. اگه از جمع پنهان باشی هم تو لیگ هستی، ولی بقیه به‌جای اسمت «هم‌لیگی» می‌بینن. جدول امروزِ اتاق
        همچنان با دقیقه‌های مطالعه‌ست.
      </p>
    </>
  )
}

/**
 * Gives the weekday in Persian, or null for text that isn't a date. Without that check an
 * unreadable date would turn into the words "Invalid Date" in the middle of a sentence, since
 * formatting it doesn't throw here.
 */
function weekdayName(instant: string) {
  const date = new Date(instant)
  if (Number.isNaN(date.getTime())) return null
  // The zone is fixed, so the day doesn't depend on the device's own. At an offset of +03:30,
  // 20:30 UTC on a Friday is midnight in Tehran and gives Saturday.
  return date.toLocaleDateString('fa-IR', { weekday: 'long', timeZone: 'Asia/Tehran' })
}
