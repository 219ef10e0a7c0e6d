import { clamp } from '@/core/clamp'
import { prefersReducedMotion } from '@/ui/env/signals'
import { spaceBetween } from '../sheet/keyboard/keyboardRoom'

// Keeps the place at which the student reads while an answer grows. The view either sticks to the end or holds one
// element, such as a new question, at its top. Scrolling is done frame by frame: the browser's own smooth scrolling
// can't change its goal on the way.

/** Kept free above the element at the top. */
const gapPx = 14
/** In this time a glide covers two thirds of what is left. */
const glideMs = 170
const longestFrameMs = 64

interface LogElements {
  /** Scrolls. */
  view: HTMLElement
  /** Holds everything that scrolls. */
  content: HTMLElement
  /** Comes last in the content, and takes the room under a short answer. */
  spacer: HTMLElement
}

/** Returns the position after the next frame of a glide. */
function glideStep(position: number, goal: number, elapsedMs: number) {
  if (Math.abs(goal - position) <= 0.5) return goal
  return position + (goal - position) * (1 - Math.exp(-Math.min(longestFrameMs, elapsedMs) / glideMs))
}

export function createLogScroller({ view, content, spacer }: LogElements) {
  let sticking = true
  /** The `data-question` of the element that is held at the top. */
  let target: string | null = null
  /** An element to go to once it is drawn: the cards of an answer appear when its text has been written. */
  let awaited: string | null = null
  let glide: { position: number; at: number | null; frame: number } | null = null
  let minHeight = ''
  let viewWidth = view.clientWidth
  let viewHeight = view.clientHeight
  /** Where the view was scrolled to at that height. Near its end, the browser takes some of it back as the view grows. */
  let place = 0
  /** How far the composer has pushed the conversation up since the view became lower. */
  let pushed = 0

  const find = (id: string | null) =>
    id === null ? null : content.querySelector<HTMLElement>(`[data-question="${CSS.escape(id)}"]`)

  const endOfScroll = () => view.scrollHeight - view.clientHeight

  function topOf(element: HTMLElement) {
    let top = 0
    for (let box: HTMLElement | null = element; box && box !== view; box = box.offsetParent as HTMLElement | null) {
      top += box.offsetTop
    }
    const padding = Number.parseFloat(getComputedStyle(view).scrollPaddingTop) || 0
    return Math.max(0, top - gapPx - padding)
  }

  // The welcome of an empty conversation is read from its top.
  const hasMessages = () => content.querySelector('[data-message-row]') !== null

  function jumpToEnd() {
    view.scrollTop = hasMessages() ? endOfScroll() : 0
  }

  /** Makes the content high enough for the target to reach the top, however short the answer is. */
  function applyRoom() {
    const element = find(target)
    // While the target is gone for a moment, its room stays, because the view would jump without it.
    if (target !== null && !element) return
    // It grows together with the view. If it came after, a glide would end too early when the keyboard closes.
    const needed = element ? `calc(100% + ${Math.ceil(topOf(element))}px + var(--keyboard-room, 0px))` : ''
    if (needed === minHeight) return
    minHeight = needed
    content.style.minHeight = needed
    spacer.style.flexGrow = element ? '1' : ''
  }

  function stopGlide() {
    if (glide) cancelAnimationFrame(glide.frame)
    glide = null
  }

  function frame(now: number) {
    if (!glide) return
    // Something else has moved the view, such as rows that turned out higher than estimated.
    if (Math.abs(view.scrollTop - glide.position) > 1) glide.position = view.scrollTop
    const element = find(target)
    if (!element) {
      awaited = target
      glide = null
      return
    }
    const goal = Math.min(topOf(element), endOfScroll())
    const elapsedMs = glide.at === null ? 16 : now - glide.at
    const position = prefersReducedMotion() ? goal : glideStep(glide.position, goal, elapsedMs)
    view.scrollTop = position === goal ? goal : Math.round(position)
    if (position === goal) {
      glide = null
      return
    }
    glide = { position, at: now, frame: requestAnimationFrame(frame) }
  }

  /** The open keyboard has its own place for the end. */
  const keepEnd = () => sticking && !content.dataset.keyboardRoom && jumpToEnd()

  const notePlace = () => {
    if (view.clientHeight === viewHeight) place = view.scrollTop
  }

  /**
   * The keyboard of a phone's browser makes the view lower, so that the composer rises over the conversation. It pushes
   * the conversation up once it reaches its end, and brings it back as it sinks. A field of a card that the student
   * writes in has its own place.
   */
  function followComposer() {
    const { clientWidth, clientHeight } = view
    // A sheet that isn't laid out measures 0.
    if (!clientHeight) return
    const rise = viewHeight - clientHeight
    // In another width, the lines of the conversation are others.
    if (viewWidth !== clientWidth) pushed = 0
    else if (rise && !sticking && !glide) pushConversation(rise)
    viewWidth = clientWidth
    viewHeight = clientHeight
    notePlace()
  }

  function pushConversation(rise: number) {
    const dock = view.parentElement?.querySelector<HTMLElement>('[data-zerivu-dock]')
    if (!dock || !hasMessages() || content.dataset.keyboardRoom) return
    if (rise > 0 && content.contains(document.activeElement)) return
    const push = rise > 0 ? clamp(-spaceBetween(content, dock), 0, rise) : -Math.min(pushed, -rise)
    if (!push) return
    pushed += push
    view.scrollTop = place + push
  }

  const sizes = new ResizeObserver(changes => {
    if (awaited !== null && find(awaited)) toElement(awaited)
    else applyRoom()
    keepEnd()
    // The composer fits itself to the view's new height only after this, and the content's padding grows with it.
    if (!changes.some(({ target }) => target === view)) return
    requestAnimationFrame(() => {
      keepEnd()
      followComposer()
    })
  })

  function watchSizes() {
    for (const element of [view, content, ...content.children]) sizes.observe(element)
  }

  function toElement(id: string) {
    sticking = false
    pushed = 0
    watchSizes()
    awaited = find(id) ? null : id
    if (awaited !== null) return
    target = id
    applyRoom()
    glide ??= { position: view.scrollTop, at: null, frame: requestAnimationFrame(frame) }
  }

  function toEnd() {
    target = null
    awaited = null
    stopGlide()
    pushed = 0
    sticking = true
    applyRoom()
    jumpToEnd()
  }

  /** The student always wins over the automatic scrolling. */
  function letGo() {
    sticking = false
    awaited = null
    stopGlide()
  }

  const touches = ['wheel', 'touchstart', 'pointerdown', 'keydown'] as const
  for (const touch of touches) view.addEventListener(touch, letGo, { passive: true })
  view.addEventListener('scroll', notePlace, { passive: true })
  view.style.setProperty('scroll-behavior', 'auto', 'important')
  watchSizes()
  jumpToEnd()

  return {
    /** Glides until the element with this `data-question` is at the top, and keeps room for it there. */
    toElement,
    /** Jumps to the end and stays there while the log grows. */
    toEnd,
    release() {
      stopGlide()
      sizes.disconnect()
      for (const touch of touches) view.removeEventListener(touch, letGo)
      view.removeEventListener('scroll', notePlace)
    },
  }
}
