/*
 * Turns the table of tutor modes into the options of a TwoWayPicker, which handles clicks, keys
 * and focus.
 */
import { coachAttr } from '@/ui/activity/coachTarget'
import { Icon } from '@/ui/icons/Icon'
import type { TutorMode } from '../../chat/tutorTables'
import { tutorModes } from '../../settings/tutorSettings'
import { TwoWayPicker } from './TwoWayPicker'

interface ModeSwitchProps {
  value: TutorMode
  onChange: (mode: TutorMode) => void
  disabled: boolean
}

/**
 * The coach target sits on a wrapping span because TwoWayPicker accepts no extra attributes. The
 * picker has two columns, so tutorModes is expected to hold two entries.
 */
export const ModeSwitch = ({ value, onChange, disabled }: ModeSwitchProps) => (
  <span {...coachAttr('zerivu.mode')} className="shrink-0">
    <TwoWayPicker
      label="dazo برای چی؟"
      value={value}
      onChange={onChange}
      disabled={disabled}
      options={tutorModes.map(({ id, label, icon, description }) => ({
        id,
        name: `${label}: ${description}`,
        title: description,
        content: (
          <>
            <Icon name={icon} size={14} strokeWidth={2.2} className="shrink-0" />
            <span className="label-middle">{label}</span>
          </>
        ),
      }))}
    />
  </span>
)
