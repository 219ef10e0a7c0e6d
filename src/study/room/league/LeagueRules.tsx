import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import type { LeagueState } from '../../data/records/room'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'

interface LeagueRulesProps {
  league: LeagueState
  name: string
  /** The league above, or null in the highest one. */
  next: string | null
}

export function LeagueRules({ league, name, next }: LeagueRulesProps) {
  const { newcomer, min_score } = league
  const prizes = league.prizes.filter(prize => prize > 0)
  const title = `قانون لیگ ${name}`
  return (
    <Card tone="raised" role="group" aria-label={title} className="flex flex-col gap-3">
      <div>
        <h3 className="font-black text-[15px] text-ink">{title}</h3>
        <p className="text-[12px] text-mut">هر کی تا جمعه نیمه‌شب با درس خوندن آفرین بیشتری بگیره، بالاتره.</p>
      </div>
      <div className="grid grid-cols-2 gap-2">
        {newcomer ? <NewcomerRules start={league.newcomer_start} /> : <TierRules league={league} next={next} />}
        {prizes.length > 0 && (
          <LeagueRuleTile
            wide
            mark="🏆"
            tone="gold"
            label="جایزهٔ سه نفر اول"
            value={
              <span className="flex flex-wrap gap-1.5">
                {prizes.map((prize, place) => (
                  <AfarinAmountBadge key={place} amount={prize} size="sm" />
                ))}
              </span>
            }
            note={min_score > 0 && `با ${toPersianDigits(min_score)}+ آفرین${newcomer ? ' اضافه' : ''}`}
          />
        )}
      </div>
    </Card>
  )
}

const NewcomerRules = ({ start }: { start: number }) => (
  <>
    <LeagueRuleTile mark="★" tone="gold" label="شروع" value={`${toPersianDigits(start)} آفرین`} note="برای همه یکسان" />
    <LeagueRuleTile mark="▲" tone="brand" label="شنبه" value="همه برنزی" note="کسی پایین نمی‌ره" />
  </>
)

function TierRules({ league, next }: Pick<LeagueRulesProps, 'league' | 'next'>) {
  const { promote, demote, next_bar, keep_bar } = league
  const underBar = keep_bar !== null && `زیر ${toPersianDigits(keep_bar)} آفرین`
  return (
    <>
      {!next && <LeagueRuleTile mark="♛" tone="brand" label="صعود" value="بالاترین لیگ" note="فقط موندن و جایزه" />}
      {next && promote > 0 && (
        <LeagueRuleTile
          mark="▲"
          tone="brand"
          label={`صعود به ${next}`}
          value={`${toPersianDigits(promote)} نفر اول`}
          note={next_bar !== null && `و دست‌کم ${toPersianDigits(next_bar)} آفرین`}
        />
      )}
      {demote > 0 || underBar ? (
        <LeagueRuleTile
          mark="▼"
          tone="ember"
          label="سقوط"
          value={demote > 0 ? `${toPersianDigits(demote)} نفر آخر` : underBar}
          note={demote > 0 && underBar && `یا ${underBar}`}
        />
      ) : (
        <LeagueRuleTile mark="▼" tone="muted" label="سقوط" value="نداره" note={league.tier === 0 && 'اولین لیگه'} />
      )}
    </>
  )
}

const tones = {
  gold: 'bg-gold-quiet text-gold-text',
  brand: 'bg-brand-quiet text-brand-text',
  ember: 'bg-ember-quiet text-ember-text',
  muted: 'bg-hover text-mut',
}

interface LeagueRuleTileProps {
  mark: string
  tone: keyof typeof tones
  label: string
  value: ReactNode
  note: ReactNode
  /** Takes both columns. */
  wide?: boolean
}

const LeagueRuleTile = ({ mark, tone, label, value, note, wide }: LeagueRuleTileProps) => (
  <div className={mergeClassNames('flex min-w-0 flex-col gap-1.5 rounded-vm-lg bg-sunk p-3', wide && 'col-span-2')}>
    <p className="flex min-w-0 items-center gap-1.5 font-bold text-[11.5px] text-mut">
      <span
        aria-hidden
        className={mergeClassNames('grid size-5 shrink-0 place-items-center rounded-full text-[10px]', tones[tone])}
      >
        {mark}
      </span>
      <span className="truncate">{label}</span>
    </p>
    <div className={mergeClassNames(wide && 'flex items-center justify-between gap-2')}>
      <div className="font-extrabold text-[13.5px] text-ink">{value}</div>
      {note && <p className="text-[11px] text-faint">{note}</p>}
    </div>
  </div>
)
