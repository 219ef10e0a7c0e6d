/*
 * Draws the summary card of one study group from the data it is given, and keeps no state. The
 * header picks the wording and colours of the streak, `GoalBox` does the same for the week's goal,
 * and `GroupStatTile` lays out the small figures. Inviting and managing are passed up to the
 * parent, which also says through `sharing` when an invitation is being prepared. `now` is handed
 * down for the goal's line of text, so that line is only as fresh as the parent's last render.
 */
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import type { StudyGroup } from '../data/groups'
import { studyDurationText } from '../data/roomPeople'
import { groupGoalLine, groupGoalShare, groupStreakLine } from './groupTexts'

interface GroupHeaderProps {
  group: StudyGroup
  now: number
  sharing: boolean
  onInvite: () => void
  onManage: () => void
}

/** The group's card: its flame, its goal of the week, and the way to invite friends. */
export function GroupHeader({ group, now, sharing, onInvite, onManage }: GroupHeaderProps) {
  const { emoji, name, is_owner, member_count, max_members, goal, streak } = group
  // One flag for the tile, both flames and the sentence below the goal, so they change together.
  // At 0 days the texts speak of a flame not lit yet and `days` isn't shown at all.
  const isLit = streak.days > 0
  const days = toPersianDigits(streak.days)
  // The invite button is left out once the group is full: at 4 of 5 members it is there, at 5 of 5
  // it is gone. While `sharing` is true it stays in place and shows that it is loading.
  return (
    <Card className="flex flex-col gap-3">
      <header className="flex items-center gap-3">
        <span className="grid size-12 shrink-0 place-items-center rounded-vm-lg bg-brand-quiet text-[25px] leading-none">
          {emoji}
        </span>
        <span className="min-w-0 flex-1">
          <h2 className="truncate font-black text-[16px] text-ink">{name}</h2>
          <p className="text-[12px] text-mut">{is_owner ? 'سازنده‌ش تویی' : 'عضو گروه'}</p>
        </span>
        <IconButton label="اعضا و تنظیمات گروه" onClick={onManage}>
          <Icon name="settings" size={19} />
        </IconButton>
      </header>
      <div className="grid grid-cols-2 gap-2">
        <GroupStatTile
          icon={<EmberFlame size={18} tone={isLit ? 'ember' : 'cold'} />}
          label="شعلهٔ گروه"
          value={isLit ? `${days} روز` : 'هنوز روشن نشده'}
          tone={isLit ? 'ember' : 'quiet'}
        />
        <GroupStatTile
          icon={<Icon name="users" size={17} strokeWidth={2.2} />}
          label="اعضا"
          value={toPersianDigits(`${member_count} از ${max_members} نفر`)}
          tone="quiet"
        />
      </div>
      <GoalBox goal={goal} now={now} />
      <p className="flex items-start gap-1.5 text-[12px] text-mut leading-6">
        <EmberFlame size={15} tone={isLit ? 'ember' : 'cold'} className="mt-1 shrink-0" />
        <span className="min-w-0">
          {isLit ? `${days} روز پشت‌سرهم با هم خوندید؛ ` : 'شعلهٔ گروه از امروز روشن می‌شه؛ '}
          {groupStreakLine(streak)}
        </span>
      </p>
      {member_count < max_members && (
        <Button block variant="tonal" loading={sharing} icon={<Icon name="share" size={17} />} onClick={onInvite}>
          {sharing ? 'در حال آماده کردن…' : 'دعوت دوست به گروه'}
        </Button>
      )}
    </Card>
  )
}

/**
 * Shows the week's goal as a percentage, a bar and a line of text. The promise of a reward appears
 * only while the goal is still open and there is something to win, so it goes away as soon as
 * `reached` is true, and a reward of 0 is never advertised.
 */
function GoalBox({ goal, now }: { goal: StudyGroup['goal']; now: number }) {
  // `min_seconds` is what one member has to study in the week to get the reward, and is shown in
  // minutes: 1500 becomes 25. `week_seconds` is the time shown as studied so far.
  const { hours, reached, reward, min_seconds, week_seconds } = goal
  // The bar gets the share itself, the label a whole percentage that is rounded down. A share of
  // 0.996 reads as 99; rounding to the nearest would show 100 before the goal is met.
  const share = groupGoalShare(goal)
  // Colours the goal's line of text only. The percentage beside the title turns to the brand
  // colour by `reached` too, but otherwise keeps the title's ink.
  const tone = reached ? 'text-brand-text' : 'text-mut'
  return (
    <section aria-label="هدف هفته" className="flex flex-col gap-2 rounded-vm-lg bg-sunk p-3 inset-ring inset-ring-line">
      <p className="flex items-baseline justify-between gap-2 font-extrabold text-[13px] text-ink">
        <span className="min-w-0 truncate">{toPersianDigits(`هدف هفته: ${hours} ساعت با هم`)}</span>
        <span className={mergeClassNames('shrink-0 tabular-nums', reached && 'text-brand-text')}>
          {toPersianDigits(`${Math.floor(100 * share)}٪`)}
        </span>
      </p>
      <ProgressBar value={share} height={8} track="var(--vm-line-strong)" label="هدف هفته" />
      <p className="flex flex-wrap justify-between gap-x-3 text-[11.5px] text-mut leading-5">
        <span className={mergeClassNames('font-bold', tone)}>{groupGoalLine(goal, now)}</span>
        <span>{studyDurationText(week_seconds)} خوندید</span>
      </p>
      {!reached && reward > 0 && (
        <p className="flex items-start gap-1.5 border-line border-t pt-2 text-[11.5px] text-mut leading-5.5">
          <AfarinCoin size={15} className="mt-0.5 shrink-0" />
          <span className="min-w-0">
            {toPersianDigits(
              `اگه برسید، هر کس که این هفته دست‌کم ${Math.round(min_seconds / 60)} دقیقه خونده ${reward} آفرین می‌گیره.`,
            )}
          </span>
        </p>
      )}
    </section>
  )
}

/**
 * The tile shows `value` as it comes, so the caller has already turned its digits into Persian
 * ones.
 */
interface GroupStatTileProps {
  icon: ReactNode
  label: string
  value: string
  tone: 'ember' | 'quiet'
}

/**
 * `tone` colours the box, the disc behind the icon and the value, but not the icon itself. The
 * caller has to pass an icon that matches, as the header does with its flame.
 */
const GroupStatTile = ({ icon, label, value, tone }: GroupStatTileProps) => (
  <div
    className={mergeClassNames(
      'flex min-w-0 items-center gap-2 rounded-vm-lg p-2 inset-ring',
      tone === 'ember' ? 'bg-ember-quiet inset-ring-ember/25' : 'bg-sunk inset-ring-line',
    )}
  >
    <span
      className={mergeClassNames(
        'grid size-8 shrink-0 place-items-center rounded-full',
        tone === 'ember' ? 'bg-ember/15' : 'bg-hover text-mut',
      )}
    >
      {icon}
    </span>
    <span className="min-w-0">
      <span className="block text-[11px] text-mut">{label}</span>
      <span
        className={mergeClassNames(
          'block text-pretty font-extrabold text-[12.5px] leading-5',
          tone === 'ember' ? 'text-ember-text' : 'text-ink',
        )}
      >
        {value}
      </span>
    </span>
  </div>
)
