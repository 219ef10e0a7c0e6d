import { Switch } from '@/ui/controls/Switch'

interface SettingsToggleRowProps {
  label: string
  description: string
  checked: boolean
  onChange: (checked: boolean) => void
}

/** The whole row takes the press; keyboards and screen readers use the switch. */
export function SettingsToggleRow({ label, description, checked, onChange }: SettingsToggleRowProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the switch inside does the same
    // biome-ignore lint/a11y/useKeyWithClickEvents: the switch inside does the same
    <div onClick={() => onChange(!checked)} className="flex cursor-pointer items-center gap-3 px-3.5 py-3">
      <span className="min-w-0 flex-1">
        <span className="block font-bold text-[13.5px] text-ink">{label}</span>
        <span className="block text-[11.5px] text-faint leading-relaxed">{description}</span>
      </span>
      {/* biome-ignore lint/a11y: it only keeps the switch's press from the row */}
      <span className="flex" onClick={event => event.stopPropagation()}>
        <Switch label={label} checked={checked} onChange={onChange} />
      </span>
    </div>
  )
}
