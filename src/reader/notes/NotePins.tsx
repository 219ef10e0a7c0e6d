/*
 * Lays the pins of one page over it, and turns pointer events into notes placed, opened or moved.
 * Places are fractions of the page's width and height, so they hold at any zoom: `placeOn` makes
 * them from a pointer, and `Pin` writes them back as percentages. While placing, a surface takes
 * the taps. A press on a pin either drags it or, if it hardly moves, ends in a click that opens
 * it. Nothing is stored here; the host must pass the moved note back for the pin to follow.
 */
import { type MouseEvent, type PointerEvent, useRef } from 'react'
import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import { hexToRgbChannels, mixHex } from '@/ui/theme/colors'
import { noteColors } from '../state/noteColors'
import { NoteKindIcon } from './NoteKindIcon'
import css from './NotePins.module.css'
import { preventFlings } from './preventFlings'
import { analyzeNote, type StudyNote } from './store/studyNote'

interface NotePinsProps {
  /** The notes of this page. They are numbered in this order. */
  notes: readonly StudyNote[]
  /** While it is set, a tap on the page places a note. */
  placing: boolean
  onPlace: (x: number, y: number) => void
  onOpen: (id: string) => void
  onMove: (id: string, x: number, y: number) => void
}

interface Point {
  clientX: number
  clientY: number
}

/**
 * In CSS pixels. A move of 3 across and 4 down is 5 long and still a tap, while one of exactly 6
 * is not.
 */
const tapReach = 6

const pointOf = ({ clientX, clientY }: Point): Point => ({ clientX, clientY })
const isTap = (from: Point, to: Point) => Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY) < tapReach
/**
 * With a page 400 wide that starts at 100, a pointer at 300 gives (300 - 100) / 400 = 0.5, which
 * `Pin` shows as 50%.
 */
const placeOn = (page: DOMRect, { clientX, clientY }: Point) =>
  [clamp((clientX - page.left) / page.width), clamp((clientY - page.top) / page.height)] as const

/** One page's layer of pins. The viewer leaves the pointer events of elements with `data-no-interaction` alone. */
export function NotePins({ notes, placing, onPlace, onOpen, onMove }: NotePinsProps) {
  if (!placing && notes.length === 0) return null
  return (
    <div dir="rtl" className={css.layer}>
      {placing && <PlacingSurface onPlace={onPlace} />}
      {notes.map((note, index) => (
        <Pin key={note.id} note={note} number={index + 1} onOpen={onOpen} onMove={onMove} />
      ))}
    </div>
  )
}

function PlacingSurface({ onPlace }: Pick<NotePinsProps, 'onPlace'>) {
  const press = useRef<Point | null>(null)
  return (
    <div
      data-no-interaction
      data-note-placing
      className={css.surface}
      onPointerDownCapture={event => {
        event.stopPropagation()
        // A second finger makes it a pinch.
        press.current = event.isPrimary ? pointOf(event) : null
      }}
      onPointerCancel={() => {
        press.current = null
      }}
      onPointerUp={event => {
        event.stopPropagation()
        const from = press.current
        press.current = null
        // A press that wandered, was cancelled or was joined by a second finger places nothing.
        if (from && isTap(from, event)) onPlace(...placeOn(event.currentTarget.getBoundingClientRect(), event))
      }}
    />
  )
}

interface PinProps extends Pick<NotePinsProps, 'onOpen' | 'onMove'> {
  note: StudyNote
  number: number
}

function Pin({ note, number, onOpen, onMove }: PinProps) {
  const drag = useRef<{ from: Point; page: DOMRect } | null>(null)
  // Outlives `release`, because the click arrives after the pointer is up and must know whether it
  // ends a drag.
  const hasMoved = useRef(false)

  function press(event: PointerEvent<HTMLElement>) {
    event.stopPropagation()
    // Keeps the moves coming to this pin when the finger runs ahead of it.
    event.currentTarget.setPointerCapture(event.pointerId)
    hasMoved.current = false
    drag.current = { from: pointOf(event), page: event.currentTarget.parentElement!.getBoundingClientRect() }
  }

  function move(event: PointerEvent) {
    // The reach counts only until the drag has begun; after that, even a return to the start is
    // followed.
    if (!drag.current || (!hasMoved.current && isTap(drag.current.from, event))) return
    hasMoved.current = true
    onMove(note.id, ...placeOn(drag.current.page, event))
  }

  function release() {
    drag.current = null
  }

  function click(event: MouseEvent) {
    event.stopPropagation()
    if (!hasMoved.current) onOpen(note.id)
    hasMoved.current = false
  }

  const title = note.title.trim()
  const kinds = analyzeNote(note).kinds.slice(0, 3)
  const color = noteColors[note.color].value
  const digits = toPersianDigits(number)
  return (
    <button
      ref={preventFlings}
      type="button"
      data-no-interaction
      data-color={note.color}
      aria-label={`یادداشت ${digits}${title && `: ${title}`}`}
      className={css.pin}
      style={{
        left: `${note.x * 100}%`,
        top: `${note.y * 100}%`,
        '--pin': color,
        '--pin-rgb': hexToRgbChannels(color),
      }}
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={release}
      onClick={click}
    >
      <span className={css.badge}>
        <span className="label-middle">{digits}</span>
      </span>
      {title && <span className="truncate px-1">{title}</span>}
      {kinds.length > 0 && (
        <span className="flex shrink-0 gap-0.5 pe-1.5" style={{ color: mixHex(color, '#FFFFFF', 0.65) }}>
          {kinds.map(kind => (
            <NoteKindIcon key={kind} kind={kind} size={13} />
          ))}
        </span>
      )}
    </button>
  )
}
