/*
 * Draws a full-width button with an icon, two lines of text and a call to action; it keeps no
 * state and leaves the effect of a tap to the caller.
 */
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'

/** The way to more velmor. */
export function ChargeButton({ onClick }: { onClick: () => void }) {
  // The pill at the end is a span, since a button may not hold another one; a tap on it runs the
  // same onClick as the rest of the row.
  return (
    <button
      type="button"
      onClick={onClick}
      className="press-98 flex w-full items-center gap-3 rounded-vm-xl bg-surf bg-radial-[ellipse_90%_140%_at_100%_0%] from-brand/16 to-transparent to-60% p-3.5 text-start shadow-vm-card"
    >
      <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-grad-brand text-on-brand shadow-vm-brand">
        <VelmorIcon size={21} mono beside="box" />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[14px] text-ink">شارژ مخزن</span>
        <span className="line-clamp-2 text-[11.5px] text-faint">ولمور بیشتر، برای سؤال‌های بیشتر از dazo</span>
      </span>
      <span className="flex h-8 shrink-0 items-center gap-1 rounded-full bg-brand-quiet ps-3 pe-2 font-extrabold text-[12px] text-brand-text">
        <span className="label-middle">شارژ کن</span>
        <Icon name="chev" size={13} strokeWidth={2.4} className="rotate-90" />
      </span>
    </button>
  )
}
