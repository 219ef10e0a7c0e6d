import { type KeyboardEvent, type MouseEvent, type ReactNode, type RefObject, useRef } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { coachAttr } from '@/ui/activity/coachTarget'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { TutorMode } from '../chat/tutorTables'
import { BoxButton } from './box/BoxButton'
import { ComposerField } from './box/ComposerField'
import { type CostInputs, CostSlot } from './box/CostSlot'
import { DictateButton } from './box/DictateButton'
import { PhotoPreviews } from './box/PhotoPreviews'
import { QuotePreview } from './box/QuotePreview'
import { ScopeChips, scopeChips } from './box/ScopeChips'
import { SendButton } from './box/SendButton'
import { useAddPhotos } from './box/useAddPhotos'
import { useBlurWithKeyboard } from './box/useBlurWithKeyboard'
import { useBoxFocus } from './box/useBoxFocus'
import type { ScopeKind } from './composerRules'
import type { TypingHint } from './composerTexts'
import { photoTypes } from './photos'
import { isTouchDevice } from './touchDevice'
import type { ComposerBox } from './useComposerBox'

export interface ComposerProps
  extends CostInputs,
    Pick<ComposerBox, 'text' | 'scope' | 'quote' | 'files' | 'reading' | 'setReading'> {
  fieldRef: RefObject<HTMLTextAreaElement | null>
  onText: (text: string) => void
  /** Returns true if the slash menu has used the key. */
  onKeyDown: (event: KeyboardEvent) => boolean
  /** Called whenever the caret may have moved. */
  onCaret: (field: HTMLTextAreaElement) => void
  onScope: ComposerBox['setScope']
  onOpenScope?: (kind: Exclude<ScopeKind, 'exam'>) => void
  onClearQuote: () => void
  onFiles: ComposerBox['setFiles']
  /** Receives the reason why a photo was refused. */
  onFileError: (text: string) => void
  /** Present while the tutor has several modes. `restCost` is the price that is shown before there is a question. */
  modes?: { head: ReactNode; restCost?: number; tone: TutorMode }
  placeholder: string
  hints: readonly TypingHint[] | null
  /** Sends the question, or lets it wait for the running answer. */
  onSubmit: () => void
  /** Stops the running answer. */
  onStop: () => void
  onSlash: () => void
}

/** The box in which the student writes to the tutor. At rest it is a single row. */
export function Composer(props: ComposerProps) {
  const { fieldRef, text, onText, scope, quote, files, reading, modes, disabled, canSend } = props
  const addPhotos = useAddPhotos(props)
  const picker = useRef<HTMLInputElement>(null)
  const { hasFocus, focusEvents, rest } = useBoxFocus()
  useBlurWithKeyboard(fieldRef, rest)

  const hasPhotos = files.length > 0 || reading > 0
  const hasChips = scopeChips(scope).length > 0
  const hasExtras = quote !== null || hasPhotos || hasChips
  const isResting = text === '' && !hasExtras && !hasFocus
  // The placeholder of a disabled box says why it is disabled, and is too long to stand beside the buttons.
  const isSingleRow = isResting && !disabled
  const isWaitingForPhoto = canSend && reading > 0

  const submit = () => {
    if (!canSend || isWaitingForPhoto) return
    props.onSubmit()
    if (isTouchDevice()) fieldRef.current?.blur()
  }

  const onKeyDown = (event: KeyboardEvent) => {
    if (props.onKeyDown(event)) return
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing || isTouchDevice()) return
    event.preventDefault()
    submit()
  }

  const onTranscript = (transcript: string) => onText([text.trimEnd(), transcript].filter(Boolean).join(' '))

  const pickPhotos = () => {
    if (modes) trackEvent('ai_camera')
    picker.current?.click()
  }

  // A press on a button doesn't take the focus from the field, which would close the keyboard. A press beside the
  // buttons gives the field the focus. Without the focus in the field, a pressed button may have it: the panel that it
  // opens gives it back when it closes.
  const keepFocus = (event: MouseEvent) => {
    const field = fieldRef.current
    if (event.target !== field && document.activeElement === field) event.preventDefault()
  }
  const focusField = ({ target }: MouseEvent) => {
    if (!(target as Element).closest('button, textarea, input')) fieldRef.current?.focus()
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the box only passes presses on to its field.
    // biome-ignore lint/a11y/useKeyWithClickEvents: the field itself can be reached with the keyboard.
    <div
      {...coachAttr('zerivu.composer')}
      {...focusEvents}
      onMouseDown={keepFocus}
      onClick={focusField}
      className={mergeClassNames(
        'flex flex-col gap-2 rounded-[26px] bg-surf/90 p-1.5 shadow-vm-float inset-ring backdrop-blur-xl transition-shadow duration-200 in-data-solid:bg-surf in-data-solid:backdrop-blur-none',
        hasFocus ? 'inset-ring-brand-mark/60 in-data-[tone=counsel]:inset-ring-ember/70' : 'inset-ring-line-strong',
      )}
    >
      {/* While the student writes in a low sheet, the answer above needs the room more. */}
      {modes && <div className={hasFocus ? 'in-data-low:hidden' : undefined}>{modes.head}</div>}
      {hasExtras && (
        // On a small phone the keyboard leaves little room, and the field must stay in sight.
        <div className="no-scrollbar flex max-h-[36dvh] flex-col gap-2 overflow-y-auto rounded-t-[20px] in-data-low:max-h-24">
          {quote && <QuotePreview quote={quote} disabled={disabled} onClear={props.onClearQuote} />}
          {hasPhotos && <PhotoPreviews files={files} reading={reading} disabled={disabled} onFiles={props.onFiles} />}
          {hasChips && (
            <ScopeChips scope={scope} disabled={disabled} onScope={props.onScope} onOpen={props.onOpenScope} />
          )}
        </div>
      )}
      <div className="flex flex-wrap items-center gap-y-1">
        <ComposerField
          fieldRef={fieldRef}
          text={text}
          onText={onText}
          onKeyDown={onKeyDown}
          onCaret={props.onCaret}
          placeholder={props.placeholder}
          hints={props.hints}
          disabled={disabled}
          className={isSingleRow ? 'flex-1' : 'basis-full'}
        />
        <div className={mergeClassNames('flex min-w-0 items-center', !isSingleRow && 'basis-full')}>
          <BoxButton
            {...coachAttr('zerivu.photo')}
            icon="camera"
            label={modes?.tone === 'counsel' ? 'عکس کارنامه یا برنامه' : 'عکس از تمرین'}
            disabled={disabled}
            onClick={pickPhotos}
          />
          {!modes && (
            <BoxButton
              {...coachAttr('zerivu.slash')}
              icon="slash"
              label="فصل‌ها و دستورها"
              disabled={disabled}
              onClick={props.onSlash}
            />
          )}
          <DictateButton onTranscript={onTranscript} disabled={disabled} tracked={Boolean(modes)} />
          <div className={mergeClassNames('flex min-w-0 items-center', !isSingleRow && 'flex-1 justify-end')}>
            <CostSlot {...props} isResting={isResting} restCost={modes ? modes.restCost : null} />
          </div>
          <SendButton {...props} disabled={disabled || isWaitingForPhoto} onSubmit={submit} />
        </div>
      </div>
      <input
        ref={picker}
        type="file"
        accept={photoTypes.join()}
        multiple
        hidden
        onChange={event => {
          addPhotos([...(event.target.files ?? [])])
          // The same file can be picked again only if the picker forgets it.
          event.target.value = ''
        }}
      />
    </div>
  )
}
