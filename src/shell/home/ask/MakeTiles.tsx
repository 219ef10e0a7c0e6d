/*
 * Draws two shortcut tiles that share one button layout and differ in colour, texts and picture. A
 * press hands an event name and a draft to `onOpen`, and the caller does the tracking and opens
 * the composer.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import css from './makeTiles.module.css'

/** Each tile drafts a request for a podcast or a quiz, which the student completes with the chapter. */
export function MakeTiles({ onOpen }: { onOpen: (event: string, draft: string) => void }) {
  // Both drafts end in a space, so that the chapter typed next doesn't stick to the last word.
  return (
    <div className="grid grid-cols-2 gap-3">
      <MakeTile
        tone="--vm-violet-rgb"
        title="پادکست بساز"
        line="دو مجری، از کتاب خودت"
        onClick={() => onOpen('home_make_podcast', 'برام پادکست بساز از فصل ')}
      >
        <PodcastTileArt />
      </MakeTile>
      <MakeTile
        tone="--vm-info-rgb"
        title="آزمونک بساز"
        line="۵ سؤال، با جایزهٔ آفرین"
        onClick={() => onOpen('home_make_quiz', 'یه آزمونک ۵ سؤالی بساز از فصل ')}
      >
        <QuizTileArt />
      </MakeTile>
    </div>
  )
}

interface MakeTileProps {
  /** The name of a CSS property that holds a colour's red, green and blue values. */
  tone: string
  title: string
  line: string
  onClick: () => void
  children: ReactNode
}

/**
 * `tone` is wrapped in `var()`, so `--vm-violet-rgb` sets `--tone` to `var(--vm-violet-rgb)` for
 * the styles inside. The cast is needed because `CSSProperties` doesn't accept custom properties.
 */
function MakeTile({ tone, title, line, onClick, children }: MakeTileProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="press-98 flex h-35 min-w-0 flex-col overflow-clip rounded-vm-xl bg-surf text-start shadow-vm-card"
      style={{ '--tone': `var(${tone})` } as CSSProperties}
    >
      <span aria-hidden className={css.art}>
        {children}
      </span>
      <span className="-mt-3.5 block w-full px-3.5">
        <span className="block truncate font-black text-[14px] text-ink">{title}</span>
        <span className="block truncate text-[11px] text-faint">{line}</span>
      </span>
    </button>
  )
}

/**
 * Percentages of the wave's height. They also serve as React keys, so no value may appear twice.
 */
const waveHeights = [30, 52, 38, 70, 48, 86]

const Wave = ({ heights }: { heights: number[] }) => (
  <span className={css.wave}>
    {heights.map(height => (
      <i key={height} style={{ height: `${height}%` }} />
    ))}
  </span>
)

/**
 * The second wave mirrors the first, running from 86 down to 30. `toReversed` returns a copy;
 * `reverse` would change the shared array on each draw.
 */
const PodcastTileArt = () => (
  <span className={css.scene}>
    <Wave heights={waveHeights} />
    <span className={css.disc}>
      <Icon name="headphones" size={24} />
    </span>
    <Wave heights={waveHeights.toReversed()} />
  </span>
)

/**
 * The option at index 1, 92% wide, is the ticked one. The others get `undefined`, which leaves the
 * attribute out, whereas `false` would be written as text and still match a `[data-right]`
 * selector.
 */
const QuizTileArt = () => (
  <span className={css.stack}>
    <span className={css.sheetBack} />
    <span className={css.sheet}>
      <i className={css.question} />
      {[78, 92, 64].map((width, index) => (
        <span key={width} className={css.option} data-right={index === 1 || undefined}>
          <b>{index === 1 && <Icon name="check" size={7} strokeWidth={4} />}</b>
          <i style={{ maxWidth: `${width}%` }} />
        </span>
      ))}
    </span>
  </span>
)
