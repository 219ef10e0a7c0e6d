/*
 * Shows a textarea that grows with its text, and typed hints over it while they run. An invisible
 * copy of the text lies in the same grid cell and sets the height; its zero-width space gives an
 * empty last line its height too. Both stop at 148px with a 16px root, which is 16px of padding
 * and five and a half lines of 24px, and from there the textarea scrolls.
 */
import { type KeyboardEvent, type RefObject, useRef } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from '../composer.module.css'
import type { TypingHint } from '../composerTexts'
import { useTypingHints } from '../hints/useTypingHints'

interface ComposerFieldProps {
  fieldRef: RefObject<HTMLTextAreaElement | null>
  text: string
  onText: (text: string) => void
  onKeyDown: (event: KeyboardEvent) => void
  onCaret: (field: HTMLTextAreaElement) => void
  placeholder: string
  hints: readonly TypingHint[] | null
  disabled: boolean
  className?: string
}

/** The field and the copy that gives it its height must break their lines at the same places. */
const textShape = 'col-start-1 row-start-1 min-w-0 px-2.5 py-2 text-[15px] leading-6'

export function ComposerField(props: ComposerFieldProps) {
  const { fieldRef, text, onText, onKeyDown, onCaret, placeholder, hints, disabled, className } = props
  const overlay = useRef<HTMLDivElement>(null)
  const hasText = text !== ''
  // While hints are being typed, the placeholder is blanked and the overlay takes its place, so
  // the two never show on top of each other.
  const isTyping = useTypingHints({ field: fieldRef, overlay, hints, disabled, hasText })
  return (
    <div className={mergeClassNames('relative grid min-w-0', className)}>
      {/* An invisible copy of the text makes the field grow in the same layout, so that it never flickers. */}
      <div
        aria-hidden
        className={mergeClassNames(
          textShape,
          'pointer-events-none invisible max-h-37 overflow-hidden whitespace-pre-wrap wrap-break-word',
        )}
      >
        {`${text}\u200b`}
      </div>
      <textarea
        ref={fieldRef}
        rows={1}
        value={text}
        disabled={disabled}
        placeholder={isTyping ? '' : placeholder}
        aria-label="سؤالت"
        onChange={event => {
          // The new text is reported before the caret. The caret callback gets the element itself,
          // which already holds the new value, whereas the `text` prop is still that of the last
          // render.
          onText(event.target.value)
          onCaret(event.target)
        }}
        onKeyDown={onKeyDown}
        onKeyUp={event => onCaret(event.currentTarget)}
        onClick={event => onCaret(event.currentTarget)}
        className={mergeClassNames(
          textShape,
          'h-full max-h-37 resize-none overflow-y-auto bg-transparent text-ink outline-none wrap-break-word placeholder:overflow-hidden placeholder:text-ellipsis placeholder:whitespace-nowrap placeholder:text-faint',
        )}
      />
      {isTyping && (
        <div
          ref={overlay}
          aria-hidden
          className={mergeClassNames(
            'pointer-events-none absolute inset-0 overflow-hidden whitespace-nowrap px-2.5 py-2 text-[15px] text-faint leading-6',
            css.hint,
          )}
        >
          <span />
        </div>
      )}
    </div>
  )
}
