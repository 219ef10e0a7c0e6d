import { prefersReducedMotion } from '@/ui/env/signals'

const glide = { duration: 420, easing: 'cubic-bezier(0.22, 0.7, 0.2, 1)' }

/**
 * Closes the panel's body at once for the layout, and lets the eye see it close: the rest of the message glides up. The
 * message changes its height only once, so that the conversation doesn't have to measure it in each frame.
 */
export function glideUp(panel: HTMLElement, body: HTMLElement, height: number) {
  const log = panel.closest('[role="log"]')
  const row = panel.closest('[data-message-row]')
  const isStill = prefersReducedMotion()
  if (!log || !row || isStill || height < 1) return
  // The conversation keeps its place by itself when something above the visible part shrinks.
  if (panel.getBoundingClientRect().top < log.getBoundingClientRect().top) return

  body.style.transition = 'none'
  const closing = body.animate(
    [
      { height: `${height}px`, marginBottom: `${-height}px`, gridTemplateRows: '1fr' },
      { height: '0px', marginBottom: '0px', gridTemplateRows: '1fr' },
    ],
    glide,
  )
  closing.onfinish = () => body.style.removeProperty('transition')
  for (let element: Element = panel; element !== row; element = element.parentElement!) {
    for (let next = element.nextElementSibling; next; next = next.nextElementSibling) {
      next.animate([{ transform: `translateY(${height}px)` }, { transform: 'none' }], glide)
    }
  }
}
