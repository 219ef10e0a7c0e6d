/*
 * Draws a gallery for comparing the app's artwork by eye, with buttons that play its sounds. The
 * names of icons, kinds and competitions come from the keys of their art tables, so a drawing
 * added to a table shows up here without a change. Flames, logos and balance marks are written out
 * by hand, since they differ in props and not in name. The page renders the same set of drawings
 * twice, once per theme, and keeps no state of its own.
 */
import type { ReactNode } from 'react'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { BurningMark } from '@/ui/brand/BurningMark'
import { Logo } from '@/ui/brand/Logo'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import { type IconName, iconArt } from '@/ui/icons/iconArt'
import { KindIcon } from '@/ui/icons/KindIcon'
import { type KindName, kindArt } from '@/ui/icons/kindArt'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { CompetitionGlyph } from '@/ui/marks/CompetitionGlyph'
import { type CompetitionName, competitionArt } from '@/ui/marks/competitionArt'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { IconTile } from '@/ui/marks/IconTile'

/**
 * Object.keys is typed as string[], so the casts here and below give the names back the types that
 * the components' props ask for.
 */
const icons = Object.keys(iconArt) as IconName[]
const kinds = Object.keys(kindArt) as KindName[]
const competitions = Object.keys(competitionArt) as CompetitionName[]
/**
 * Sample colors, handed out by position and repeated when they run out: the kind at index 4 gets
 * the last one, and index 5 gives 5 % 5 = 0, the first again. Both sizes of a kind use the same
 * index, so they match.
 */
const kindColors = ['#6BB6FF', '#FF8A3D', '#A78BFA', '#3FBF8F', '#F2506B']
/**
 * Each name is a file name without its ending: 'bell' plays /sounds/bell.mp3. Unlike the drawings,
 * this list is kept by hand, so a new sound has to be added here. The names also serve as React
 * keys, so they must stay unique.
 */
const sounds = [
  'chime',
  'bell',
  'soft',
  'digital',
  'cue-start',
  'cue-pause',
  'quiz-correct',
  'quiz-partial',
  'quiz-wrong',
]

/** All drawings and sounds in the sizes in which they are used, in both themes. */
export default function ArtPage() {
  // Sounds start from a click because browsers tend to block audio that no gesture has asked for.
  // Each click creates a new Audio, so sounds can overlap and be compared.
  return (
    <>
      <section className="flex flex-wrap gap-2 p-4" dir="ltr">
        {sounds.map(name => (
          <button key={name} type="button" onClick={() => new Audio(`/sounds/${name}.mp3`).play()}>
            ▶ {name}
          </button>
        ))}
      </section>
      <Drawings theme="dark" />
      <Drawings theme="light" />
    </>
  )
}

/**
 * Draws every row in one theme. The wrapper carries the theme both as a class and as
 * data-theme-part, so the two copies can differ on one page whatever theme the page itself has.
 */
function Drawings({ theme }: { theme: 'dark' | 'light' }) {
  // Where a size is left out, the component's own default is drawn, so a change of that default is
  // visible here. The tones made for a colored ground sit on a matching one, such as "on-ember" on
  // the ember gradient, because they can't be judged on the plain background. In the balances only
  // the coin of size 64 shines; the sizes 32 to 12 get false.
  return (
    <div className={`${theme} flex flex-col gap-6 bg-bg p-4 text-ink`} dir="ltr" data-theme-part={theme}>
      <Row name="icons">
        {icons.map(name => (
          <figure key={name} className="flex w-24 flex-col items-center gap-2 rounded-vm-sm bg-surf py-2" title={name}>
            <div className="flex items-center gap-2">
              <Icon name={name} size={32} />
              <Icon name={name} />
              <Icon name={name} size={16} />
            </div>
            <figcaption className="text-[10px] text-faint">{name}</figcaption>
          </figure>
        ))}
      </Row>
      <Row name="kinds">
        {kinds.map((name, index) => (
          <figure key={name} className="flex w-24 flex-col items-center gap-2 rounded-vm-sm bg-surf py-2">
            <div className="flex items-center gap-2">
              <KindIcon name={name} color={kindColors[index % kindColors.length]!} size={40} />
              <KindIcon name={name} color={kindColors[index % kindColors.length]!} />
            </div>
            <figcaption className="text-[10px] text-faint">{name}</figcaption>
          </figure>
        ))}
      </Row>
      <Row name="competitions">
        {competitions.map(name => (
          <figure key={name} className="flex items-center gap-3 p-3">
            <CompetitionBadge name={name} size={72} />
            <CompetitionBadge name={name} />
            <CompetitionBadge name={name} size={28} />
            <CompetitionGlyph name={name} />
          </figure>
        ))}
      </Row>
      <Row name="flames">
        {[40, 24, 16].map(size => (
          <span key={size} className="flex items-center gap-2">
            <EmberFlame size={size} />
            <span className="rounded-full bg-grad-ember p-1">
              <EmberFlame size={size} tone="on-ember" />
            </span>
            <span className="text-faint">
              <EmberFlame size={size} tone="cold" />
            </span>
            <EmberFlame size={size} tone="plain" />
            <IceFlameIcon size={size} />
            <span className="rounded-full bg-grad-ice p-1">
              <IceFlameIcon size={size} tone="on-ice" />
            </span>
            <span className="rounded-full bg-raised p-1 text-faint">
              <IceFlameIcon size={size} tone="spent" />
            </span>
          </span>
        ))}
        <IconTile color="#FF8A3D">
          <KindIcon name="focus" color="#FF8A3D" />
        </IconTile>
        <IconTile color="#6BB6FF" size={56}>
          <Icon name="bell" color="#6BB6FF" size={26} />
        </IconTile>
      </Row>
      <Row name="logo">
        <BurningMark />
        <Logo size={84} alive timing={{ first: 600, rest: 2600 }} />
        <Logo size={68} />
        <Logo size={44} alive />
        <Logo />
        <Logo size={36} mono="currentColor" />
        <Logo size={24} />
        <SparkIcon size={32} color="var(--vm-ember)" />
        <SparkIcon />
        <SparkIcon size={14} />
      </Row>
      <Row name="balances">
        {[64, 32, 24, 16, 12].map(size => (
          <span key={size} className="flex items-center gap-2">
            <VelmorIcon size={size} beside="box" />
            <VelmorIcon size={size} beside="box" mono />
            <AfarinCoin size={size} shine={size === 64} />
          </span>
        ))}
        <span>
          ۱۲ <VelmorIcon />
        </span>
      </Row>
    </div>
  )
}

/**
 * Lays out one group of drawings, wrapping onto further lines when the window is narrow. The name
 * isn't drawn: it goes into data-row, where a selector such as [data-row="logo"] can find the
 * group.
 */
function Row({ name, children }: { name: string; children: ReactNode }) {
  return (
    <section className="flex flex-wrap items-center gap-2" data-row={name}>
      {children}
    </section>
  )
}
