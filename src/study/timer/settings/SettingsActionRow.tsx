/*
 * A highlighted row that is one large button, with a title, an explanation and an arrow; what a
 * press does is up to the caller.
 */
import { Icon } from '@/ui/icons/Icon'

interface SettingsActionRowProps {
  title: string
  description: string
  onClick: () => void
}

/** Something the student should see to. */
export function SettingsActionRow({ title, description, onClick }: SettingsActionRowProps) {
  // These rows are rendered inside the settings form, where a button without type="button" would
  // submit it.
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex w-full items-center gap-3 bg-gold-quiet px-3.5 py-3 text-start -outline-offset-2 active:bg-gold/16"
    >
      <span className="grid size-9 shrink-0 place-items-center rounded-vm-sm bg-gold/16 text-gold-text">
        <Icon name="bell" size={18} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-bold text-[13.5px] text-ink">{title}</span>
        <span className="block text-[11.5px] text-mut leading-relaxed">{description}</span>
      </span>
      <Icon name="fwd" size={16} strokeWidth={2.4} className="shrink-0 text-gold-text" />
    </button>
  )
}
