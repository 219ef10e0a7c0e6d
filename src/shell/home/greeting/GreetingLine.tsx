import { type RefObject, useEffect, useRef, useState } from 'react'
import { watchVisibility } from '@/ui/activity/visibility'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'

const wordMs = 620
const nextWordMs = 95

export interface GreetingLineProps {
  line: string
  /** Reveals the line word by word, which is meant for a newly fetched line. */
  write: boolean
  writeReady: boolean
  /** Called when the line is pressed. Without it, the button is disabled. */
  onAsk?: () => void
}

export function GreetingLine({ line, write, writeReady, onAsk }: GreetingLineProps) {
  const root = useRef<HTMLButtonElement>(null)
  const still = useReducedMotion()
  const isSeen = useSeenForAMoment(root, writeReady && line !== '' && !still)
  const isWritten = write && !still
  const words = line.split(' ')
  return (
    <button
      ref={root}
      type="button"
      disabled={!onAsk || !line}
      aria-hidden={!line || undefined}
      onClick={onAsk}
      className={mergeClassNames(
        'press-98 text-start font-semibold text-[12.5px] leading-[1.45]',
        onAsk ? 'text-mut' : 'text-faint',
        isSeen && onAsk && 'vm-glint',
      )}
      style={isWritten ? { animationDelay: `${nextWordMs * (words.length - 1) + wordMs}ms` } : undefined}
    >
      <span
        key={line}
        className={
          isWritten
            ? // WebKit counts each word that moves by itself as a line, and cuts the text at the second one.
              'block max-h-[2.9em] overflow-hidden'
            : 'line-clamp-2 transition-opacity duration-250 starting:opacity-0 motion-reduce:transition-none'
        }
      >
        {isWritten ? <WrittenWords words={words} isBegun={isSeen} /> : line || '\u00a0'}
      </span>
    </button>
  )
}

function WrittenWords({ words, isBegun }: { words: string[]; isBegun: boolean }) {
  return words.map((word, index) => [
    index > 0 && ' ',
    <span
      key={index}
      className={mergeClassNames(
        'inline-block',
        isBegun ? 'animate-[vm-word-in_620ms_cubic-bezier(0.33,0,0.2,1)_backwards]' : 'opacity-0',
      )}
      style={{ animationDelay: `${nextWordMs * index}ms` }}
    >
      {word || '\u00a0'}
    </span>,
  ])
}

/** Returns true once the element has stayed visible for a moment, and remains true from then on. */
function useSeenForAMoment(element: RefObject<Element | null>, enabled: boolean) {
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (!enabled || isSeen) return
    let wait: ReturnType<typeof setTimeout> | undefined
    const stop = watchVisibility(element.current!, visible => {
      clearTimeout(wait)
      if (visible) wait = setTimeout(() => setSeen(true), 1200)
    })
    return () => {
      stop()
      clearTimeout(wait)
    }
  }, [element, enabled, isSeen])
  return isSeen
}
