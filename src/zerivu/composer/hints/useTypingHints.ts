import { type RefObject, useEffect, useState } from 'react'
import { wait } from '@/core/time/wait'
import { useReducedMotion } from '@/ui/env/signals'
import type { TypingHint } from '../composerTexts'
import { fitHints, splitGraphemes, typingPauseMs } from './hintSteps'

const rounds = 2

interface TypingHintsInputs {
  field: RefObject<HTMLTextAreaElement | null>
  /** Lies over the field and has one child, which holds the typed letters. */
  overlay: RefObject<HTMLElement | null>
  hints: readonly TypingHint[] | null
  disabled: boolean
  hasText: boolean
}

/**
 * Types the hints into the empty field, one after another. Returns whether it does so, because the placeholder is
 * hidden meanwhile. The letters are written past React, so that the composer isn't rendered for each of them.
 */
export function useTypingHints({ field, overlay, hints, disabled, hasText }: TypingHintsInputs) {
  const isStill = useReducedMotion()
  const key = hints ? JSON.stringify(hints) : null
  const [endedKey, setEndedKey] = useState<string | null>(null)
  // Hints that the student has typed over don't come back when the field is emptied.
  if (hasText && key && endedKey !== key) setEndedKey(key)
  const runs = key !== null && key !== endedKey && !disabled && !hasText && !isStill

  useEffect(() => {
    const input = field.current
    const layer = overlay.current
    if (!runs || !input || !layer) return
    const letters = layer.firstElementChild!
    const end = () => setEndedKey(key)
    if (document.activeElement === input) return end()

    const stop = new AbortController()
    const { signal } = stop
    const pause = async (ms: number) => {
      await wait(ms)
      while (!signal.aborted && isResting(layer)) await wait(800)
      signal.throwIfAborted()
    }
    const play = async () => {
      await pause(500)
      const fitting = fitHints(JSON.parse(key), fieldRoom(input, layer), text => measureText(text, input))
      const turns = Array.from({ length: rounds }, () => fitting).flat()
      for (const hint of turns) {
        layer.dataset.state = 'typing'
        let before: string | undefined
        for (const letter of splitGraphemes(hint)) {
          await pause(typingPauseMs(before) + Math.random() * 18)
          letters.textContent += letter
          before = letter
        }
        layer.dataset.state = 'holding'
        await pause(1900)
        layer.dataset.state = 'leaving'
        await pause(280)
        clear()
        await pause(240)
      }
      end()
    }
    const clear = () => {
      letters.textContent = ''
      delete layer.dataset.state
    }

    input.addEventListener('focus', end, { signal })
    play().catch(error => {
      if (!signal.aborted) throw error
    })
    return () => {
      stop.abort()
      clear()
    }
  }, [runs, key, field, overlay])

  return runs
}

/** Nobody sees the hints while the page is hidden or the tutor's sheet is closed or moving. */
const isResting = (layer: HTMLElement) =>
  document.hidden || layer.clientWidth === 0 || layer.closest('[data-parked], [data-paused]') !== null

function fieldRoom(input: HTMLElement, layer: HTMLElement) {
  const { paddingLeft, paddingRight } = getComputedStyle(input)
  return layer.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight) - 8
}

let pen: CanvasRenderingContext2D | null | undefined

function measureText(text: string, input: HTMLElement) {
  pen ??= document.createElement('canvas').getContext('2d')
  if (!pen) return Number.POSITIVE_INFINITY
  const { fontStyle, fontWeight, fontSize, fontFamily } = getComputedStyle(input)
  pen.font = `${fontStyle} ${fontWeight} ${fontSize} ${fontFamily}`
  return pen.measureText(text).width
}
