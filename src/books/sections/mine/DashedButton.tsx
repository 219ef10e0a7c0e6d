/*
 * Draws a full-width dashed button with an icon, a title and an optional second line; the press is
 * handed straight to the caller.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

/**
 * The keys double as the allowed values of the tone prop. Class names are written out whole
 * because Tailwind finds them by scanning the source text.
 */
const tones = { brand: 'bg-brand-quiet text-brand-text', violet: 'bg-violet-quiet text-violet' }

interface DashedButtonProps {
  icon: IconName
  title: string
  /**
   * Left out or empty, no second line is drawn.
   */
  line?: string
  tone?: keyof typeof tones
  onClick: () => void
}

/** Stands above a list and adds something to it. */
export function DashedButton({ icon, title, line, tone = 'brand', onClick }: DashedButtonProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="press-98 flex w-full items-center gap-3 rounded-vm-lg border-[1.5px] border-line-strong border-dashed p-3 text-start hover:bg-surf"
    >
      <span className={`grid size-9 shrink-0 place-items-center rounded-vm-md ${tones[tone]}`}>
        <Icon name={icon} size={18} />
      </span>
      <span>
        <span className="block font-extrabold text-[13.5px] text-ink">{title}</span>
        {line && <span className="block text-[11.5px] text-faint">{line}</span>}
      </span>
    </button>
  )
}
