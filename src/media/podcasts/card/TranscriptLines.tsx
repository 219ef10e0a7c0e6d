/*
 * Renders the transcript as a list that scrolls to the line being heard. The caller owns the
 * active index, and the effect runs when it changes, so a student can scroll freely within one
 * line. Lines with a start time are buttons that report it in seconds; the others are plain text.
 */
import { useEffect, useRef } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import type { PodcastLine } from '../data/podcastRecords'

/**
 * The keys are the speaker values of the records. A speaker without an entry would break the
 * destructuring in the render.
 */
const hostLooks = {
  host1: { name: 'صدای اول', edge: 'border-violet' },
  host2: { name: 'صدای دوم', edge: 'border-info' },
}

interface TranscriptLinesProps {
  lines: readonly PodcastLine[]
  /** The index of the line that is heard, or -1. */
  active: number
  onPlayFrom: (seconds: number) => void
}

/** What the hosts say. It follows the sound, and a tap on a line plays from there. */
export function TranscriptLines({ lines, active, onPlayFrom }: TranscriptLinesProps) {
  const list = useRef<HTMLOListElement>(null)
  const isStill = useReducedMotion()
  useEffect(() => {
    // An index of -1 finds no child, so the list stays where it is.
    const line = list.current?.children[active]
    if (!(line instanceof HTMLElement) || !list.current) return
    // Puts the line a quarter of the way down. In a list 260 high, a line at 300 scrolls to 235,
    // and one at 20 gives -45, which becomes 0. The list is positioned, so offsetTop is measured
    // from it.
    const top = Math.max(0, line.offsetTop - list.current.clientHeight / 4)
    list.current.scrollTo({ top, behavior: isStill ? 'instant' : 'smooth' })
  }, [active, isStill])

  if (!lines.length) return null
  return (
    <ol
      ref={list}
      aria-label="متن پادکست"
      className="relative flex max-h-[260px] flex-col gap-1 overflow-y-auto overscroll-contain"
    >
      {lines.map(({ speaker, text, start_ms }, index) => {
        const { name, edge } = hostLooks[speaker]
        const isDimmed = active >= 0 && index !== active
        const look = `block w-full rounded-e-vm-sm border-s-[3px] px-3 py-1.5 text-start text-[13px] text-ink leading-[1.9] transition-[opacity,background-color] duration-200 ${edge} ${isDimmed ? 'opacity-45' : ''} ${index === active ? 'bg-violet-quiet' : ''}`
        const words = (
          <>
            <span className="sr-only">{`${name}: `}</span>
            {text}
          </>
        )
        return (
          <li key={index} aria-current={index === active || undefined}>
            {start_ms === null ? (
              <p className={look}>{words}</p>
            ) : (
              <button type="button" onClick={() => onPlayFrom(start_ms / 1000)} className={look}>
                {words}
              </button>
            )}
          </li>
        )
      })}
    </ol>
  )
}
