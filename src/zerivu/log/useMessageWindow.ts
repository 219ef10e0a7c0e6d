import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual'
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'
import type { ChatMessage } from '../chat/messages'
import { drawnRows, keptRows } from './keptRows'

/** From this many messages on, only those in and near the view are drawn. */
const leastMessages = 24
const rowGap = 16
const usualHeight = 260
/** As many messages as fill the view of a conversation that is being opened. */
const firstRows = 5

interface DrawnRow {
  key: string
  index: number
  /** Its distance from the top of the scrolling content. */
  start: number
}

/** Says which messages of a long conversation are drawn, and where. */
export function useMessageWindow(
  messages: readonly ChatMessage[],
  view: RefObject<HTMLElement | null>,
  content: RefObject<HTMLElement | null>,
) {
  const enabled = messages.length >= leastMessages
  const margin = useTopPadding(content)
  const playingId = usePlayingMessage(view, messages[0]?.id)
  const isOpening = useOpening(messages[0]?.id, enabled)
  const kept = enabled ? keptRows(messages, playingId) : []
  const end = Array.from({ length: firstRows }, (_, index) => messages.length - 1 - index)

  // When a conversation becomes long, its messages are already drawn. With guessed heights the view would jump.
  const heights = useRef(new Map<string, number>())
  function estimateHeight(index: number) {
    const { id } = messages[index]!
    const row =
      index < leastMessages && view.current?.querySelector<HTMLElement>(`[data-message-id="${CSS.escape(id)}"]`)
    if (row) heights.current.set(id, row.offsetHeight)
    return heights.current.get(id) || usualHeight
  }

  // The virtualizer measures the view only after its first drawing, which would thus be empty. For a conversation that
  // has just become long this would build all rows anew, and what was typed into an answer's card would be gone.
  const isGrowing = enabled && !isOpening

  const rows = useVirtualizer<HTMLElement, HTMLElement>({
    enabled,
    initialRect: isGrowing ? rectOf(view) : undefined,
    initialOffset: isGrowing ? () => view.current?.scrollTop ?? 0 : undefined,
    count: messages.length,
    getScrollElement: () => view.current,
    estimateSize: estimateHeight,
    getItemKey: index => messages[index]?.id ?? index,
    gap: rowGap,
    overscan: 4,
    scrollMargin: margin,
    rangeExtractor: range => drawnRows(isOpening ? end : defaultRangeExtractor(range), kept, messages.length),
  })

  // The rows above the view keep their place by the window's own corrections. The browser would correct once more.
  useLayoutEffect(() => {
    if (view.current) view.current.style.overflowAnchor = enabled ? 'none' : ''
  }, [view, enabled])

  const items: DrawnRow[] = rows
    .getVirtualItems()
    .map(({ index, start }) => ({ key: messages[index]!.id, index, start }))
  return { enabled, items, totalSize: rows.getTotalSize(), measureElement: rows.measureElement, margin }
}

/** The height is read only if it is asked for, because that makes the browser lay out the page. */
const rectOf = (view: RefObject<HTMLElement | null>) => ({
  width: 0,
  get height() {
    return view.current?.clientHeight ?? 0
  },
})

/**
 * Returns true for the first frame of another long conversation. The log then jumps to its end, but the window would
 * still draw the messages at the old place, and that takes as long as the whole opening.
 */
function useOpening(firstId: string | undefined, enabled: boolean) {
  const [openedId, setOpenedId] = useState<string>()
  const isOpening = enabled && openedId !== firstId
  // A conversation that grows long is open already.
  if (!enabled && openedId !== firstId) setOpenedId(firstId)
  useLayoutEffect(() => {
    if (!isOpening) return
    // The window hears of the jump right before the first frame. The messages around the view come after it.
    return afterTwoFrames(() => setOpenedId(firstId))
  }, [isOpening, firstId])
  return isOpening
}

/** Follows the space above the messages, which depends on the height of the tutor's header. */
function useTopPadding(content: RefObject<HTMLElement | null>) {
  const [padding, setPadding] = useState(0)
  useLayoutEffect(() => {
    const element = content.current
    if (!element) return
    const read = () => setPadding(Number.parseFloat(getComputedStyle(element).paddingTop) || 0)
    const sizes = new ResizeObserver(read)
    sizes.observe(element, { box: 'border-box' })
    read()
    return () => sizes.disconnect()
  }, [content])
  return padding
}

/** Returns the id of the message whose sound or video plays. Another conversation, told by its first message, has none. */
function usePlayingMessage(view: RefObject<HTMLElement | null>, firstId: string | undefined) {
  const [playing, setPlaying] = useState<{ id: string; firstId: string | undefined } | null>(null)

  useEffect(() => {
    const element = view.current
    if (!element) return
    const rowOf = (event: Event) => (event.target as Element).closest<HTMLElement>('[data-message-id]')
    const start = (event: Event) => {
      const id = rowOf(event)?.dataset.messageId
      if (id) setPlaying({ id, firstId })
    }
    const stop = (event: Event) => {
      const id = rowOf(event)?.dataset.messageId
      setPlaying(now => (now?.id === id ? null : now))
    }
    // Media events don't bubble.
    const options = { capture: true }
    element.addEventListener('play', start, options)
    element.addEventListener('pause', stop, options)
    element.addEventListener('ended', stop, options)
    return () => {
      element.removeEventListener('play', start, options)
      element.removeEventListener('pause', stop, options)
      element.removeEventListener('ended', stop, options)
    }
  }, [view, firstId])

  return playing && playing.firstId === firstId ? playing.id : null
}
