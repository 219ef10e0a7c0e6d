import { frameLimits } from '../frame/frameLimits'
import type { AgentConfig, FrameCommand } from '../frame/frameProtocol'
import { captureView } from './captureView'
import { unwrap } from './documentText'
import { keepOffline } from './keepOffline'
import { closestTo, handleClick } from './pageClicks'
import { createFinder } from './pageFinder'
import { clearSelection, createMarker, elementsOfMark, markSelector, selectedRange } from './pageMarks'
import { createPost, hostWindow, rectOf } from './postToHost'

const afterSelectingMs = 150
const afterScrollingMs = 60
const pressEvents = ['pointerdown', 'mousedown', 'touchstart', 'click', 'dblclick']

/** Runs inside the frame, ahead of the page's own scripts. It is the only code of the app that touches the page. */
export function HtmlFrameAgent(config: AgentConfig) {
  keepOffline()
  const post = createPost(config)
  const marker = createMarker(config.colors, post)
  const finder = createFinder(post)
  const viewerStyle = document.querySelector('style[data-velmor-viewer]')
  const selectableStyle = document.createElement('style')
  selectableStyle.textContent = '* { -webkit-user-select: text !important; user-select: text !important }'
  let isSelectMode = false
  let reportTimer: ReturnType<typeof setTimeout> | undefined
  let root = document.documentElement

  const addStyle = (style: Element) => (document.head ?? root).append(style)

  function run(command: FrameCommand) {
    switch (command.type) {
      case 'mark':
        return marker.markSelection(command)
      case 'apply-marks':
        return marker.applyMarks(command.marks)
      case 'remove-mark':
        return unwrap(elementsOfMark(command.id))
      case 'scroll-to-mark':
        return elementsOfMark(command.id)[0]?.scrollIntoView({ block: 'center', behavior: 'smooth' })
      case 'find':
        return finder.find(command.query)
      case 'find-step':
        return finder.step(command.dir)
      case 'find-clear':
        return finder.clear()
      case 'text-scale':
        if (command.scale >= 0.5 && command.scale <= 3) root.style.setProperty('zoom', String(command.scale))
        return
      case 'clear-selection':
        return clearSelection()
      case 'capture':
        return captureView(command.rect).then(
          dataUrl => post({ type: 'captured', dataUrl }),
          () => post({ type: 'capture-failed' }),
        )
      case 'mode':
        isSelectMode = command.mode === 'select'
        return isSelectMode ? addStyle(selectableStyle) : selectableStyle.remove()
    }
  }

  function onMessage({ source, data }: MessageEvent) {
    if (source !== hostWindow || data?.channel !== config.channel) return
    try {
      run(data)
    } catch {
      // A page can break any part of its document. The next command may still work.
    }
  }

  function reportSelectionIn(delayMs: number) {
    clearTimeout(reportTimer)
    reportTimer = setTimeout(() => {
      const range = selectedRange()
      const text = range ? String(document.getSelection()).trim().slice(0, frameLimits.quote) : ''
      post({ type: 'selection', text, rect: range && text ? rectOf(range) : null })
    }, delayMs)
  }

  function keepFromPage(event: Event) {
    if (!isSelectMode || closestTo(event, markSelector)) return
    event.stopImmediatePropagation()
    if (event.type.endsWith('click')) event.preventDefault()
  }

  // The sandbox lets no form be submitted, and most browsers don't even ask the page. But a page may only want to check an
  // answer or to close a dialog, so that works all the same. Safari does both by itself too. That is prevented, because the
  // page would count an answer twice.
  function onSubmitClick(event: Event) {
    const button = closestTo(event, 'button, input') as HTMLButtonElement | null
    if (event.defaultPrevented || !button?.form || !['submit', 'image'].includes(button.type)) return
    event.preventDefault()
    const { form } = button
    if (!form.noValidate && !button.formNoValidate && !form.reportValidity()) return
    const submit = new SubmitEvent('submit', { bubbles: true, cancelable: true, submitter: button })
    if (form.dispatchEvent(submit) && (button.formMethod || form.method) === 'dialog')
      form.closest('dialog')?.close(button.getAttribute('value') ?? undefined)
  }

  const onSelectionChange = () => reportSelectionIn(afterSelectingMs)
  const onScroll = () => selectedRange() && reportSelectionIn(afterScrollingMs)
  const onClick = (event: Event) => handleClick(event, post)
  const onReady = () => post({ type: 'ready', title: document.title.slice(0, frameLimits.title) })
  // A page that leaves before it has loaded causes only one load event, so the host can't tell by counting those.
  const onLeave = () => post({ type: 'leaving' })
  // A script in the head that navigates gets no "beforeunload". The parser just stops before there is a body.
  const onReadyState = () => document.readyState === 'complete' && !document.body && onLeave()

  function start() {
    window.addEventListener('message', onMessage)
    // It captures, so that no listener of the page comes first and stops the event.
    window.addEventListener('beforeunload', onLeave, true)
    window.addEventListener('scroll', onScroll, { capture: true, passive: true })
    for (const type of pressEvents) window.addEventListener(type, keepFromPage, true)
    document.addEventListener('readystatechange', onReadyState)
    document.addEventListener('selectionchange', onSelectionChange)
    document.addEventListener('click', onClick, true)
    window.addEventListener('click', onSubmitClick)
    if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', onReady)
    else onReady()
  }

  new MutationObserver(() => {
    if (!document.documentElement || document.documentElement === root) return
    root = document.documentElement
    if (viewerStyle) addStyle(viewerStyle)
    if (isSelectMode) addStyle(selectableStyle)
    // `document.open()` removes all listeners. Adding one that is still there does nothing.
    start()
  }).observe(document, { childList: true })
  start()
}
