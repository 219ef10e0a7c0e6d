/*
 * Draws one chip for each alert sound and reports the pressed one; the choice itself is held by
 * the parent.
 */
import { FilterChip } from '@/ui/controls/FilterChip'
import { Icon } from '@/ui/icons/Icon'
import { type AlertSound, alertSounds } from '../../data/records/preferences'
import { alertSoundLabels } from '../../data/timer/timerAlerts'

interface AlertSoundPickerProps {
  label: string
  value: AlertSound
  /**
   * Called on each press without a comparison to value, so pressing the chosen sound again lets
   * the parent play it again.
   */
  onChange: (sound: AlertSound) => void
}

/**
 * 'none' keeps its muted icon whether chosen or not; another sound shows 'play' until it is
 * chosen, then 'volume'.
 */
const iconOf = (sound: AlertSound, isChosen: boolean) => (sound === 'none' ? 'volumeoff' : isChosen ? 'volume' : 'play')

export function AlertSoundPicker({ label, value, onChange }: AlertSoundPickerProps) {
  return (
    <fieldset className="flex flex-col gap-2">
      <legend className="mb-2 text-[12.5px] text-mut">{label}</legend>
      <div className="flex flex-wrap gap-1.5">
        {alertSounds.map(sound => (
          <FilterChip
            key={sound}
            tone="brand"
            selected={sound === value}
            icon={<Icon name={iconOf(sound, sound === value)} size={14} />}
            onClick={() => onChange(sound)}
            className="gap-1 px-2.5"
          >
            {alertSoundLabels[sound]}
          </FilterChip>
        ))}
      </div>
    </fieldset>
  )
}
