import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import effects from '@/ui/motion/effects.module.css'
import type { CoachLabels } from '../tour/coachLabels'
import {
  type CoachNarration,
  playCoachVoice,
  setCoachVoiceMuted,
  toggleCoachCaptions,
  useCoachVoice,
  useCoachVoiceStatus,
} from './coachVoice'
import css from './voice.module.css'

interface ToggleProps {
  narration: CoachNarration
  labels: CoachLabels
}

/** The buttons that switch captions and sound on and off. */
export function CoachVoiceTools({ narration, labels, corner = false }: ToggleProps & { corner?: boolean }) {
  const { muted, captions } = useCoachVoice()
  return (
    <span className={mergeClassNames(css.tools, corner && css.corner)}>
      {!muted && (
        <button
          type="button"
          aria-label={labels.captions}
          title={labels.captions}
          aria-pressed={captions}
          className={css.tool}
          onClick={toggleCoachCaptions}
        >
          <CoachCaptionsIcon />
        </button>
      )}
      <CoachSoundToggle narration={narration} labels={labels} />
    </span>
  )
}

function CoachSoundToggle({ narration, labels }: ToggleProps) {
  const muted = useCoachVoice(voice => voice.muted)
  const { status } = useCoachVoiceStatus(narration)
  const label = muted ? labels.voiceOn : labels.voiceOff
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      aria-pressed={!muted}
      className={css.tool}
      onClick={() => {
        setCoachVoiceMuted(!muted)
        if (muted) playCoachVoice(narration.src)
      }}
    >
      {status === 'playing' ? (
        <span className={effects.bars}>
          <i className={effects.eq} />
          <i className={effects.eq} />
          <i className={effects.eq} />
        </span>
      ) : (
        <Icon name={muted ? 'volumeoff' : 'volume'} size={16} />
      )}
    </button>
  )
}

const CoachCaptionsIcon = () => (
  <svg
    width="16"
    height="16"
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="2"
    strokeLinecap="round"
    aria-hidden
  >
    <rect x="3" y="4.5" width="18" height="15" rx="3.5" />
    <path d="M8 9.5h8M7 12.5h10M9.5 15.5h5" />
  </svg>
)
