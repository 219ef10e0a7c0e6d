/*
 * Draws the two ways to say what a podcast is about: a line of text, and a row that opens a picker
 * for a part of the book. Neither holds state; the value, the place and the missing mark come in
 * as props, and changes go out through the callbacks. Both show a clear button just while there is
 * something to clear.
 */
import type { Ref } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type PodcastSetup, placeLines, type SetupPlace, type SetupTopic } from './podcastSetup'

/**
 * Shared by both fields and without a ring colour, which each adds for its own state.
 */
const frame = 'flex min-h-12 items-center gap-2 rounded-vm-md ps-3.5 pe-1 inset-ring'
const missing = 'inset-ring-[1.5px] inset-ring-danger'

interface TopicFieldProps {
  /**
   * Lets the form move the focus here when the subject is missing.
   */
  ref: Ref<HTMLInputElement>
  value: string
  isMissing: boolean
  onChange: (text: string) => void
}

export const TopicField = ({ ref, value, isMissing, onChange }: TopicFieldProps) => (
  <div
    className={mergeClassNames(
      frame,
      'bg-sunk',
      isMissing ? missing : 'inset-ring-line focus-within:inset-ring-violet/60',
    )}
  >
    <Icon name="pen" size={16} className="shrink-0 text-faint" />
    <input
      ref={ref}
      value={value}
      onChange={event => onChange(event.target.value)}
      maxLength={300}
      enterKeyHint="go"
      placeholder="یه مفهوم یا یه سؤال بنویس"
      aria-label="موضوع پادکست"
      aria-invalid={isMissing || undefined}
      className="h-12 min-w-0 flex-1 bg-transparent text-[14px] text-ink outline-none placeholder:text-faint"
    />
    {value && <ClearButton label="پاک کردن موضوع" onClick={() => onChange('')} />}
  </div>
)

interface PlaceRowProps {
  setup: PodcastSetup
  topics: readonly SetupTopic[]
  place: SetupPlace
  isMissing: boolean
  onOpen: () => void
  onClear: () => void
}

/** The part of the book that the podcast is about. */
export function PlaceRow({ setup, topics, place, isMissing, onOpen, onClear }: PlaceRowProps) {
  // Without lines the row shows its prompt and an arrow; with them it shows the title and the
  // clear button. That one stands beside the opening button, because a button can't hold another,
  // and a press on it doesn't open the picker.
  const lines = placeLines(setup, topics, place)
  return (
    <div
      className={mergeClassNames(
        frame,
        'ps-0',
        lines ? 'bg-violet-quiet inset-ring-violet/45' : 'bg-ink/4 inset-ring-transparent',
        isMissing && missing,
      )}
    >
      <button
        type="button"
        aria-haspopup="dialog"
        onClick={onOpen}
        className="flex min-h-12 min-w-0 flex-1 items-center gap-2 ps-3.5 text-start"
      >
        <Icon name="layers" size={16} className={lines ? 'shrink-0 text-violet' : 'shrink-0 text-faint'} />
        <span className="min-w-0 flex-1 py-1.5">
          <span
            className={lines ? 'block truncate font-extrabold text-[13.5px] text-ink' : 'block text-[13px] text-mut'}
          >
            {lines ? lines.title : 'یا یه فصل و گفتار از کتابت'}
          </span>
          {lines?.line && <span className="block truncate text-[11.5px] text-mut">{lines.line}</span>}
        </span>
        {!lines && <Icon name="fwd" size={15} className="me-2.5 shrink-0 text-faint" />}
      </button>
      {lines && <ClearButton label="برداشتن فصل و گفتار" onClick={onClear} />}
    </div>
  )
}

/**
 * The explicit button type matters: inside a form, a button without one would submit it.
 */
const ClearButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <button
    type="button"
    aria-label={label}
    onClick={onClick}
    className="press-92 grid size-10 shrink-0 place-items-center rounded-full text-faint hover:text-ink"
  >
    <Icon name="x" size={16} />
  </button>
)
