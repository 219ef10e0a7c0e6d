/*
 * Lets the student choose between a fast and a deep answer, with the price of each beside its
 * name. A choice goes to the parent first and then to telemetry, as an event and as a tag.
 */
import { toPersianDigits } from '@/core/format/persian'
import { setTelemetryTag, trackEvent } from '@/core/telemetry/telemetry'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import type { AnswerSpeed } from '../../chat/tutorTables'
import { answerSpeeds } from '../../settings/tutorSettings'
import { TwoWayPicker } from './TwoWayPicker'

interface SpeedPickerProps {
  value: AnswerSpeed
  onChange: (speed: AnswerSpeed) => void
  /** The price of a fast answer, in velmor. */
  fast: number
  deep: number
  /**
   * When false, the visible prices get "≈" before them. The name for screen readers has the bare
   * number either way.
   */
  exact: boolean
  disabled: boolean
}

export function SpeedPicker({ value, onChange, fast, deep, exact, disabled }: SpeedPickerProps) {
  // Keyed by the ids of the speeds, so the options below can look up their price with prices[id].
  const prices = { fast: toPersianDigits(fast), deep: toPersianDigits(deep) }
  // TwoWayPicker doesn't report a click on the option already chosen, so the event counts changes
  // and not taps.
  const choose = (speed: AnswerSpeed) => {
    onChange(speed)
    trackEvent(`ai_speed_${speed}`)
    setTelemetryTag('ai_speed', speed)
  }
  return (
    <span className="flex min-w-0 items-center gap-1 pe-1.5">
      <TwoWayPicker
        label="dazo چطور جواب بده"
        value={value}
        onChange={choose}
        disabled={disabled}
        options={answerSpeeds.map(({ id, label, icon, description }) => ({
          id,
          name: `${label}: ${description}، ${prices[id]} ولمور`,
          title: description,
          content: (
            <>
              <Icon name={icon} size={12} strokeWidth={2.2} className="shrink-0" />
              <span className="label-middle">{label}</span>
              <span className="label-middle text-[11px] opacity-75">
                {!exact && '≈'}
                {prices[id]}
              </span>
            </>
          ),
        }))}
      />
      <VelmorIcon size={15} beside="box" />
    </span>
  )
}
