/*
 * Draws an occasion as one large button, with a scene on one side and text on the other. Two props
 * decide its state: `locked` for an occasion that can't be opened yet, and `claimed` for a gift
 * already taken. Colours come from the occasion's theme, and the small components below each
 * render one part from the same props. The card keeps no clock or state of its own.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { countdownText, subtitleOf } from '../occasionTexts'
import type { OccasionInfo } from '../occasionTimes'
import { OccasionScene } from '../scene/OccasionScene'
import { type OccasionTheme, occasionBackground, occasionTheme } from '../scene/occasionThemes'

interface OccasionCardViewProps {
  occasion: OccasionInfo
  /**
   * The amount taken, or null before that. It is compared with null throughout, so a claim of 0
   * still counts as claimed.
   */
  claimed: number | null
  /**
   * The countdown moves on only when the caller renders the card with a newer time.
   */
  now: number
  locked?: boolean
  /**
   * Called for a locked card too, as the button is never disabled.
   */
  onOpen: () => void
}

export function OccasionCardView({ occasion, claimed, now, locked = false, onOpen }: OccasionCardViewProps) {
  const theme = occasionTheme(occasion.theme)
  const countdown = countdownText(occasion, now, locked)
  // The `aria-label` replaces the button's inner text for screen readers, so the state has to be
  // part of it. A locked card adds the countdown and a claimed one its amount, such as 50; an
  // open, unclaimed card yields false and is labelled with its title alone.
  const status = locked ? countdown : claimed !== null && `${toPersianDigits(claimed)} ولمور گرفتی`
  return (
    <button
      type="button"
      aria-label={status ? `${occasion.title}: ${status}` : occasion.title}
      className="relative block h-44 w-full shrink-0 rounded-vm-xl text-start transition-[scale] duration-150 active:scale-[0.985]"
      style={{ color: theme.ink }}
      onClick={onOpen}
    >
      <span
        aria-hidden
        className="absolute inset-0 inset-ring inset-ring-white/7 rounded-[inherit] shadow-vm-card"
        style={{ background: occasionBackground(theme, 'card') }}
      >
        {theme.Decor && <theme.Decor />}
      </span>
      <span className="absolute -end-1 bottom-2.5">
        <OccasionScene theme={theme} size={164} open={claimed !== null} halo={false} />
      </span>
      {/* The sky is dark in both of the app's themes, so the text takes the dark theme's colours. */}
      <span className="dark relative flex h-full flex-col items-start justify-center ps-4 pe-36.5">
        {claimed === null && <CountdownChip theme={theme} text={countdown} />}
        <span className="max-w-full truncate font-black text-[16px] leading-7">{occasion.title}</span>
        <span className="line-clamp-2 text-[12px] leading-5.5" style={{ color: theme.mut }}>
          <AmountLine occasion={occasion} claimed={claimed} theme={theme} />
        </span>
        {claimed === null && <ActionPill theme={theme} locked={locked} />}
      </span>
    </button>
  )
}

/**
 * Stands above the title until the gift is claimed, both while the occasion is locked and while it
 * is open. The text arrives ready-made, as the label needs the same words.
 */
function CountdownChip({ theme, text }: { theme: OccasionTheme; text: string }) {
  return (
    <span
      className="inset-ring inset-ring-white/10 mb-2 flex h-5.5 items-center gap-1.5 whitespace-nowrap rounded-full ps-0.75 pe-2.5 font-extrabold text-[10.5px]"
      style={{ background: theme.chip }}
    >
      <span className="grid size-4 place-items-center rounded-full" style={{ background: theme.chipInk }}>
        <Icon name="clock" size={11} strokeWidth={2.8} color={theme.pillInk} />
      </span>
      <span className="label-middle">{text}</span>
    </span>
  )
}

interface AmountLineProps {
  occasion: OccasionInfo
  claimed: number | null
  theme: OccasionTheme
}

/**
 * Picks one of three lines: the amount taken, the occasion's subtitle, or the most that can be
 * won.
 */
function AmountLine({ occasion, claimed, theme }: AmountLineProps) {
  if (claimed !== null) {
    return (
      <>
        <bdi dir="ltr" className="font-black text-[15px] text-brand-text">
          +{toPersianDigits(claimed)}
        </bdi>{' '}
        ولمور رفت تو کپسولت
      </>
    )
  }
  // With no positive maximum there is no amount to promise, so "up to 0" is never shown.
  if (occasion.maxVelmor <= 0) return subtitleOf(occasion)
  return (
    <>
      تا{' '}
      <b className="font-black text-[15px]" style={{ color: theme.pill }}>
        {toPersianDigits(occasion.maxVelmor)}
      </b>{' '}
      ولمور هدیه
    </>
  )
}

/**
 * Only looks like a button: the whole card takes the tap, and a real button can't be nested in
 * another.
 */
function ActionPill({ theme, locked }: { theme: OccasionTheme; locked: boolean }) {
  // `theme.glow` has to be bare channel values, such as 255 180 80, because it is put inside
  // `rgb()` next to an opacity. The locked look sets no text colour and inherits it from the card.
  const look = locked
    ? { background: theme.chip, boxShadow: 'inset 0 0 0 1px rgb(255 255 255 / 10%)' }
    : { background: theme.pill, color: theme.pillInk, boxShadow: `0 6px 18px rgb(${theme.glow} / 28%)` }
  return (
    <span className="mt-2.5 flex h-8 items-center gap-1.5 rounded-full px-3.5 font-black text-[12.5px]" style={look}>
      {locked && <Icon name="clock" size={14} strokeWidth={2.4} />}
      <span className="label-middle">{locked ? 'به‌زودی' : 'باز کن'}</span>
      {!locked && <Icon name="fwd" size={14} strokeWidth={2.8} />}
    </span>
  )
}
