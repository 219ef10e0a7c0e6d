// The math input with its keyboard. It is large, so only loadMathInput.ts imports this file, and late.

import 'katex/dist/katex.min.css'
import { MathfieldElement } from 'mathlive'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import './mathKeyboard.css'
import { mathKeyboardLayouts } from './mathKeyboardLayouts'

/** The typesetter's style sheet brings the same fonts, so they are neither fetched twice nor missing offline. */
MathfieldElement.fontsDirectory = null
MathfieldElement.soundsDirectory = null
MathfieldElement.keypressSound = null
MathfieldElement.plonkSound = null
MathfieldElement.keypressVibration = true

const keyboard = window.mathVirtualKeyboard
keyboard.layouts = mathKeyboardLayouts() as typeof keyboard.layouts
keyboard.editToolbar = 'none'

/** Unregisters the keyboard from the Back button. Null while it is hidden. */
let leaveHistory: (() => void) | null = null

keyboard.addEventListener('geometrychange', () => {
  document.documentElement.toggleAttribute('data-math-keyboard', keyboard.visible)
  if (keyboard.visible) {
    // As with the phone's own keyboard, Back hides it, and not the sheet behind it.
    leaveHistory ??= registerDrawerHistory(() => keyboard.hide({ animate: true }))
    return
  }
  leaveHistory?.()
  leaveHistory = null
})
