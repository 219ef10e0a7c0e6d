import type { MathfieldElement } from 'mathlive'
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { answerToLatex, latexToAnswer } from './answerValue'
import { mathKeyboardLayouts } from './mathKeyboardLayouts'
import { scrollAboveKeyboard } from './scrollAboveKeyboard'

declare module 'react' {
  namespace JSX {
    interface IntrinsicElements {
      'math-field': DetailedHTMLProps<HTMLAttributes<MathfieldElement>, MathfieldElement> & {
        'math-virtual-keyboard-policy': 'manual'
        'read-only': boolean
      }
    }
  }
}

interface MathInputProps {
  value: string
  onChange: (value: string) => void
  onSubmit: () => void
  onFocusChange: (isFocused: boolean) => void
  placeholder: string
  label: string
  question: string
  disabled: boolean
  tries: number
}

/** The keyboard comes up in this time. */
const keyboardRiseMs = 320

const isLineBreak = ({ inputType, data }: InputEvent) => inputType === 'insertLineBreak' || data === 'insertLineBreak'

/** The element that edits formulas. It is drawn once `loadMathInput` is done. */
export function MathInput({
  value,
  onChange,
  onSubmit,
  onFocusChange,
  placeholder,
  label,
  question,
  disabled,
  tries,
}: MathInputProps) {
  const element = useRef<MathfieldElement>(null)
  const [isBlank, setIsBlank] = useState(true)

  const readInput = useEffectEvent((field: MathfieldElement) => {
    setIsBlank(field.value === '')
    const answer = latexToAnswer(field.value)
    if (answer !== value) onChange(answer)
  })
  const submit = useEffectEvent(onSubmit)
  const tellFocus = useEffectEvent(onFocusChange)
  const showKeyboard = useEffectEvent(() => {
    const keyboard = window.mathVirtualKeyboard
    keyboard.layouts = mathKeyboardLayouts(question) as typeof keyboard.layouts
    keyboard.show({ animate: true })
  })

  useEffect(() => {
    const field = element.current!
    const listeners = new AbortController()
    const listen = <Name extends keyof HTMLElementEventMap>(
      name: Name,
      listener: (event: HTMLElementEventMap[Name]) => void,
    ) => field.addEventListener(name, listener, { signal: listeners.signal })
    let scrollTimer: ReturnType<typeof setTimeout> | undefined
    dressField(field)

    // The element reports a change a little later. On a slow phone Enter or the check button may come first, and must not
    // judge the answer without its last digit.
    const catchUp = () => flushSync(() => readInput(field))
    document.addEventListener('pointerdown', catchUp, { capture: true, signal: listeners.signal })

    listen('input', () => readInput(field))
    listen('beforeinput', event => {
      if (!isLineBreak(event)) return
      event.preventDefault()
      catchUp()
      flushSync(() => submit())
    })
    listen('focus', () => {
      tellFocus(true)
      showKeyboard()
      scrollTimer = setTimeout(() => scrollAboveKeyboard(field), keyboardRiseMs)
    })
    listen('blur', () => {
      tellFocus(false)
      clearTimeout(scrollTimer)
      setTimeout(hideUnusedKeyboard)
    })
    return () => {
      listeners.abort()
      clearTimeout(scrollTimer)
      // The element has left the page by now, and the focus with it.
      hideUnusedKeyboard()
    }
  }, [])

  // Before anything else happens, so that a late report doesn't bring a submitted answer back.
  useLayoutEffect(() => {
    const field = element.current!
    if (latexToAnswer(field.value) === value) return
    field.value = answerToLatex(value)
    setIsBlank(!value)
  }, [value])

  useEffect(() => {
    if (tries > 0 && document.activeElement === element.current) element.current?.select()
  }, [tries])

  return (
    <div className="relative min-w-0 flex-1">
      <math-field
        ref={element}
        dir="ltr"
        aria-label={label}
        math-virtual-keyboard-policy="manual"
        read-only={disabled}
        className="block w-full"
      />
      {isBlank && (
        <span
          aria-hidden="true"
          className="pointer-events-none absolute inset-0 flex items-center truncate ps-1 text-[14.5px] text-faint"
        >
          {placeholder}
        </span>
      )}
    </div>
  )
}

/** Another math field that has just got the focus keeps the keyboard. */
function hideUnusedKeyboard() {
  if (document.activeElement?.localName !== 'math-field') window.mathVirtualKeyboard.hide({ animate: true })
}

const fieldStyle = `
  .ML__content, .ML__text, .ML__cmr { font-family: var(--font-persian), KaTeX_Main, serif; }
  .ML__placeholder-selected { color: var(--vm-brand-text); opacity: 1; }
  .ML__selection { border-radius: 6px; }
`

function dressField(field: MathfieldElement) {
  field.placeholderSymbol = '⬚'
  // Its menu speaks English and offers what no student needs.
  field.menuItems = []
  // A backslash or Escape would let the student type LaTeX commands, and report nothing until that ends.
  field.keybindings = field.keybindings.filter(({ command }) => !String(command).includes('latex'))
  const root = field.shadowRoot
  if (!root || root.querySelector('[data-velmor]')) return
  const style = document.createElement('style')
  style.dataset.velmor = ''
  style.textContent = fieldStyle
  root.append(style)
}
