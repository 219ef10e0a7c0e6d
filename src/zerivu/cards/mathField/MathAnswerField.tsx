import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { readText, writeText } from '@/core/storage/localStore'
import { useCanHover } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { loadMathInput } from './loadMathInput'
import { MathInput } from './MathInput'
import { TextInput } from './TextInput'

interface MathAnswerFieldProps {
  /** LaTeX between dollars, or plain text. */
  value: string
  onChange: (value: string) => void
  onSubmit: () => void
  placeholder: string
  label: string
  /** The keyboard offers the units that it speaks of. */
  question: string
  disabled: boolean
  /** How many answers were refused. The last one stays, selected, so that the next begins anew or corrects it. */
  tries?: number
  /** The answer is expected in words, which need no formulas but more room. */
  words?: boolean
  /** Stands at the end of the field. */
  trailing?: ReactNode
}

const modeKey = 'velmor.math-keyboard'

/** A field for the answer to a problem. The student writes it as a formula, with a keyboard made for that, or as text. */
export function MathAnswerField({
  value,
  onChange,
  onSubmit,
  placeholder,
  label,
  question,
  disabled,
  tries = 0,
  words = false,
  trailing,
}: MathAnswerFieldProps) {
  // An answer that is still there needs the field that it was written in.
  const [isMath, setIsMath] = useState(() => (value ? value.startsWith('$') : !words && readText(modeKey) !== 'off'))
  const [isReady, setIsReady] = useState(false)
  const [isFocused, setIsFocused] = useState(false)
  const [hasLines, setHasLines] = useState(false)
  const canHover = useCanHover()

  const fallBackToText = useEffectEvent(() => {
    setIsMath(false)
    // The text field would show a refused formula as LaTeX.
    if (value) onChange('')
  })

  useEffect(() => {
    if (!isMath) return
    let isGone = false
    loadMathInput().then(
      () => !isGone && setIsReady(true),
      () => !isGone && fallBackToText(),
    )
    return () => {
      isGone = true
    }
  }, [isMath])

  function changeMode(next: boolean) {
    if (next === isMath) return
    if (!words) writeText(modeKey, next ? 'on' : 'off')
    setIsMath(next)
    setIsFocused(false)
    setHasLines(false)
    onChange('')
  }

  const input = { value, onChange, onSubmit, placeholder, label, disabled, tries }
  return (
    <div className="flex min-w-0 flex-col gap-2">
      <div
        data-math={isMath || undefined}
        data-words={(!isMath && words) || undefined}
        data-lines={(!isMath && hasLines) || undefined}
        data-disabled={disabled || undefined}
        className={mergeClassNames(
          'flex min-h-13 flex-wrap items-center justify-end gap-2 rounded-vm-lg bg-field p-1.5 ps-3 inset-ring inset-ring-(--vm-field-line)',
          'transition-shadow duration-200 focus-within:inset-ring-2 focus-within:inset-ring-(--vm-field-focus)',
          disabled && 'opacity-60',
        )}
      >
        {!isMath && <TextInput {...input} words={words} onLinesChange={setHasLines} />}
        {isMath && isReady && <MathInput {...input} question={question} onFocusChange={setIsFocused} />}
        {isMath && !isReady && (
          <span className="min-w-0 flex-1 truncate text-[13.5px] text-faint">در حال آماده کردن کیبورد ریاضی…</span>
        )}
        {trailing}
      </div>
      <div className="flex flex-wrap items-center justify-between gap-2">
        <ModeSwitch isMath={isMath} onChange={changeMode} disabled={disabled} />
        {isMath && isFocused && canHover && <ShortcutHints />}
      </div>
    </div>
  )
}

interface ModeSwitchProps {
  isMath: boolean
  onChange: (isMath: boolean) => void
  disabled: boolean
}

function ModeSwitch({ isMath, onChange, disabled }: ModeSwitchProps) {
  const modes = [
    { value: true, name: 'ریاضی', glyph: <span dir="ltr">√x</span> },
    { value: false, name: 'متن', glyph: <Icon name="pen" size={13} /> },
  ]
  return (
    <div
      role="radiogroup"
      aria-label="نوع کیبورد"
      className={mergeClassNames('flex rounded-full bg-sunk p-0.5', disabled && 'opacity-55')}
    >
      {modes.map(({ value, name, glyph }) => (
        <button
          key={name}
          type="button"
          role="radio"
          aria-checked={value === isMath}
          disabled={disabled}
          // The input keeps the focus, and with it the keyboard its place.
          onPointerDown={event => event.preventDefault()}
          onClick={() => onChange(value)}
          className={mergeClassNames(
            'press-96 flex h-8 items-center gap-1.5 rounded-full px-3 font-bold text-[12px]',
            value === isMath ? 'bg-raised text-brand-text shadow-vm-card' : 'text-faint hover:text-mut',
          )}
        >
          <span aria-hidden="true">{glyph}</span>
          <span className="label-middle">{name}</span>
        </button>
      ))}
    </div>
  )
}

const shortcuts = [
  ['/', 'کسر'],
  ['^', 'توان'],
  ['sqrt', 'رادیکال'],
  ['pi', 'π'],
  ['Enter', 'بررسی'],
]

const ShortcutHints = () => (
  <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-[11px] text-faint">
    {shortcuts.map(([key, name]) => (
      <span key={key} className="flex items-center gap-1">
        <kbd dir="ltr" className="rounded-[5px] bg-hover px-1.5 py-0.5 font-bold text-[10.5px] text-mut leading-4">
          {key}
        </kbd>
        {name}
      </span>
    ))}
  </div>
)
