/*
 * Draws the answer field for plain text, a textarea that grows with what is typed and reports when
 * it needs more than one line. The parent owns the text: a key press goes out through `onChange`
 * and comes back as `value`, and the layout effect then measures it before the browser paints.
 * Enter submits or breaks the line depending on `words`, and a new try selects the old answer.
 */
import { type KeyboardEvent, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { keepFieldInView } from '../keepFieldInView'

interface TextInputProps {
  value: string
  onChange: (value: string) => void
  onSubmit: () => void
  placeholder: string
  label: string
  disabled: boolean
  tries: number
  /** The answer is a sentence, so Enter begins a new line. */
  words: boolean
  /** Is told when the text needs more than one line, and then the whole width. */
  onLinesChange: (hasLines: boolean) => void
}

const highest = 220
/**
 * One line is 28px high with 16px of padding at the default scale, 44 in all, and two lines make
 * 72, so 50 tells them apart.
 */
const highestOfOneLine = 50
/** A text of this length stays on lines of its own, or it would jump to and fro at the line's end. */
const shortText = 24

export function TextInput({
  value,
  onChange,
  onSubmit,
  placeholder,
  label,
  disabled,
  tries,
  words,
  onLinesChange,
}: TextInputProps) {
  const area = useRef<HTMLTextAreaElement>(null)
  const [hasLines, setHasLines] = useState(false)
  const tellLines = useEffectEvent(onLinesChange)

  useLayoutEffect(() => {
    const { style } = area.current!
    // `scrollHeight` is never less than the element's own height, so without this reset the field
    // would not shrink after text is deleted.
    style.height = 'auto'
    const { scrollHeight } = area.current!
    style.height = `${Math.min(scrollHeight, highest)}px`
    // A text of 30 characters may wrap in the narrow field and set `hasLines`. At full width it
    // fits one line again, but 30 > 24 keeps the state, so the width doesn't flip back and forth.
    // `hasLines` is a dependency because the new width needs a new measurement.
    const next = scrollHeight > highestOfOneLine || (hasLines && (value.includes('\n') || value.length > shortText))
    setHasLines(next)
    tellLines(next)
  }, [value, hasLines])

  useEffect(() => {
    // Typing then replaces the failed answer. Without the focus check, a selection could be made
    // while the student is busy elsewhere.
    if (tries > 0 && document.activeElement === area.current) area.current?.select()
  }, [tries])

  function pressKey(event: KeyboardEvent) {
    // While an input method is composing, Enter only confirms the word and must not submit.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    // In a sentence plain Enter keeps its default line break, and Ctrl or Cmd with Enter submits.
    if (words && !event.ctrlKey && !event.metaKey) return
    event.preventDefault()
    onSubmit()
  }
  return (
    <div className={mergeClassNames('flex min-w-0 flex-1 items-start gap-2', hasLines && 'basis-full')}>
      <Icon name="pen" size={17} className="mt-3 shrink-0 text-faint" />
      <textarea
        ref={area}
        dir="rtl"
        rows={1}
        value={value}
        onChange={event => onChange(event.target.value)}
        onKeyDown={pressKey}
        onFocus={event => {
          window.mathVirtualKeyboard?.hide({ animate: true })
          keepFieldInView(event)
        }}
        placeholder={placeholder}
        aria-label={label}
        disabled={disabled}
        autoComplete="off"
        enterKeyHint={words ? 'enter' : 'done'}
        maxLength={words ? 1500 : 120}
        className="no-scrollbar min-w-0 flex-1 scroll-my-4 resize-none bg-transparent py-2 text-[15px] leading-7 outline-none placeholder:text-faint"
      />
    </div>
  )
}
