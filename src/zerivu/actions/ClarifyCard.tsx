/*
 * Lets the student settle what an unclear question meant, either by tapping one of the offered
 * options or by writing an answer. Both ways only call back to the parent, which sends the reply.
 * The frame from AskBackCard draws the options and the form only while live is true, so an old
 * question can't be answered here later.
 */
import type { FormEvent } from 'react'
import { useKeptText } from '@/study/planner/data/unsavedForms'
import { Icon } from '@/ui/icons/Icon'
import { AskBackCard } from './AskBackCard'
import type { Clarify, ClarifyOption } from './cardRecords'

interface ClarifyCardProps {
  clarify: Clarify
  messageId: string
  live: boolean
  onPick: (option: ClarifyOption) => void
  /** Gets what the student wrote instead. */
  onOther: (text: string) => void
}

export function ClarifyCard({ clarify, messageId, live, onPick, onOther }: ClarifyCardProps) {
  const { question, options } = clarify
  // The key holds the message's id, so two cards in one conversation don't share their text. The
  // trimmed form below is what gets sent, and it decides whether the button is enabled.
  const [words, setWords] = useKeptText(`clarify ${messageId}`, live)
  const text = words.trim()

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and load the page anew. Spaces alone
    // trim to an empty string, so nothing is sent for them.
    event.preventDefault()
    if (text) onOther(text)
  }

  return (
    <AskBackCard question={question} live={live} hint="یکی رو بزن، یا خودت بنویس منظورت چیه.">
      <fieldset data-final aria-label={question} className="flex flex-col gap-2">
        {options.map((option, index) => (
          <button
            // Two options may read the same.
            key={index}
            type="button"
            onClick={() => onPick(option)}
            className="press-98 flex min-h-11 items-center gap-2 rounded-vm-md bg-ink/4 px-3.5 py-2 text-start font-bold text-[14px] text-ink leading-6 hover:bg-ink/7"
          >
            <span className="min-w-0 flex-1">{option.label}</span>
            <Icon name="fwd" size={15} strokeWidth={2.2} className="shrink-0 text-faint" />
          </button>
        ))}
      </fieldset>
      <form
        onSubmit={submit}
        className="flex h-12 items-center gap-2 rounded-full bg-sunk ps-4 pe-1.5 inset-ring inset-ring-line focus-within:inset-ring-brand-mark/45"
      >
        <Icon name="pen" size={16} className="shrink-0 text-faint" />
        <input
          value={words}
          onChange={event => setWords(event.target.value)}
          maxLength={300}
          enterKeyHint="send"
          placeholder="یه چیز دیگه…"
          aria-label="جواب خودت"
          className="h-full min-w-0 flex-1 bg-transparent text-[14px] text-ink outline-none placeholder:text-faint"
        />
        <button
          type="submit"
          aria-label="فرستادن"
          disabled={!text}
          data-final
          className="press-92 grid size-9 shrink-0 place-items-center rounded-full bg-grad-brand text-on-brand disabled:bg-none disabled:bg-hover disabled:text-faint"
        >
          <Icon name="sendup" size={17} strokeWidth={2.4} />
        </button>
      </form>
    </AskBackCard>
  )
}
