/*
 * Shows the brand marks, coins, competition badges and flames at several sizes, without any state.
 * Most samples are written out one by one, while badges and weekday flames are drawn from lists.
 * The weekday row joins three arrays by position: the letter, the fill behind it and the flame on
 * top.
 */
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { BurningMark } from '@/ui/brand/BurningMark'
import { Logo } from '@/ui/brand/Logo'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { KindIcon } from '@/ui/icons/KindIcon'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { CompetitionGlyph } from '@/ui/marks/CompetitionGlyph'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { IconTile } from '@/ui/marks/IconTile'
import { Sample } from './Sample'

/**
 * Drawn three times, as badges in their default size, as badges of 28 and as bare glyphs, so the
 * forms of one name can be compared.
 */
const competitions = ['challenge', 'duel', 'race', 'trophy', 'league'] as const
/**
 * The letters run from Saturday to Friday and serve as keys, which works because no two are alike.
 * Their position picks the entries of dayFill and dayFlames.
 */
const days = ['ش', 'ی', 'د', 'س', 'چ', 'پ', 'ج']

export function Marks() {
  // dayFill and dayFlames are declared further down, which is fine because they are read when the
  // component renders, after the module has finished loading. Moving that reading to the top level
  // above them would throw.
  return (
    <>
      <Sample name="Logo still, alive, mono">
        <Logo size={56} />
        <Logo size={84} alive timing={{ first: 600, rest: 2600 }} />
        <Logo size={40} mono="var(--vm-ink)" />
        <BurningMark size={56} />
        <SparkIcon size={28} className="text-ember" />
      </Sample>
      <Sample name="VelmorIcon, AfarinCoin">
        <span className="font-black text-[22px]">
          ۴۲ <VelmorIcon size={22} />
        </span>
        <span className="font-black text-[14px] text-mut">
          ۶ <VelmorIcon size={14} mono />
        </span>
        <VelmorIcon size={40} beside="box" />
        <VelmorIcon size={12} beside="box" />
        <AfarinCoin size={44} shine />
        <AfarinCoin size={24} />
        <AfarinCoin size={16} />
      </Sample>
      <Sample name="CompetitionBadge 44">
        {competitions.map(name => (
          <CompetitionBadge key={name} name={name} />
        ))}
      </Sample>
      <Sample name="CompetitionBadge 28, CompetitionGlyph">
        {competitions.map(name => (
          <CompetitionBadge key={name} name={name} size={28} />
        ))}
        {competitions.map(name => (
          <CompetitionGlyph key={name} name={name} />
        ))}
      </Sample>
      <Sample name="EmberFlame, IceFlameIcon" className="gap-2">
        {days.map((day, index) => (
          <span key={day} className="grid justify-items-center gap-1.5 text-[11px] text-faint">
            <span className={`grid size-9 place-items-center rounded-full ${dayFill[index]}`}>{dayFlames[index]}</span>
            {day}
          </span>
        ))}
      </Sample>
      <Sample name="IconTile">
        <IconTile color="#FF8A3D">
          <EmberFlame size={22} />
        </IconTile>
        <IconTile color="#6BB6FF" size={56}>
          <KindIcon name="video" color="#6BB6FF" size={30} />
        </IconTile>
        <IconTile color="#A78BFA" size={48} radius={24}>
          <KindIcon name="exam" color="#A78BFA" size={26} />
        </IconTile>
      </Sample>
    </>
  )
}

/**
 * Must stay as long as days and in the order of dayFlames. A flame made for a colored ground needs
 * its own fill: index 0 puts the 'on-ember' flame on the ember gradient, and index 2 the 'on-ice'
 * flame on the ice gradient.
 */
const dayFill = [
  'bg-grad-ember',
  'bg-ember-quiet',
  'bg-grad-ice',
  'bg-info-quiet',
  'bg-raised',
  'bg-raised',
  'bg-raised',
]
/**
 * The elements are created once and used again on later renders, which React allows because they
 * never change. The last three share the same raised fill and differ in the flame alone.
 */
const dayFlames = [
  <EmberFlame key="on-ember" size={20} tone="on-ember" />,
  <EmberFlame key="ember" size={20} />,
  <IceFlameIcon key="on-ice" size={20} tone="on-ice" />,
  <IceFlameIcon key="ice" size={20} />,
  <IceFlameIcon key="spent" size={20} tone="spent" />,
  <EmberFlame key="cold" size={20} tone="cold" />,
  <EmberFlame key="plain" size={20} tone="plain" />,
]
