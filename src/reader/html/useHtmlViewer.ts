/*
 * Joins the frame, its readiness, its marks and its captures into one object for the viewer's
 * screen. Messages from the frame enter through one switch, which either changes the state held
 * here or hands them to the hook concerned, while commands go back through one shared send. The
 * frame key ties the parts together: a menu opened in an earlier frame is no longer returned, and
 * readiness is counted per key. Notices from all these parts share one slot, so a newer one
 * replaces the older.
 */
import { useEffect, useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { copyText } from '@/ui/device/share'
import type { PageCapture } from '../pageCapture'
import { useBackOut } from '../useBackOut'
import type { FrameCommand, FrameMessage, FrameRect } from './frame/frameProtocol'
import { useHtmlFrame } from './frame/useHtmlFrame'
import { readHtmlScale, stepHtmlScale } from './htmlScale'
import { useFrameReadiness } from './useFrameReadiness'
import { useHtmlCapture } from './useHtmlCapture'
import { useHtmlMarks } from './useHtmlMarks'

const noticeMs = 4200

export type HtmlTool = 'read' | 'crop'

export interface Notice {
  text: string
  href?: string
}

/** A menu remembers its frame, so that it closes when that frame is replaced. */
type Menu = { frameKey: number; rect: FrameRect } & ({ kind: 'selection'; text: string } | { kind: 'mark'; id: string })

export type HtmlViewer = ReturnType<typeof useHtmlViewer>

/** Holds the viewer's state, and turns the frame's messages into changes of it. It serves one resource for its life. */
export function useHtmlViewer(sourceUrl: string | null, resourceId: string | null) {
  const [tool, setTool] = useState<HtmlTool>('read')
  const [scale, setScale] = useState(() => readHtmlScale(resourceId))
  const [menu, setMenu] = useState<Menu | null>(null)
  const [image, setImage] = useState<PageCapture | null>(null)
  const [notice, setNotice] = useState<Notice | null>(null)
  const say = (text: string) => setNotice({ text })
  useBackOut(tool === 'crop', () => setTool('read'))

  const { frameRef, ...frame } = useHtmlFrame({
    sourceUrl,
    storageKey: resourceId,
    onMessage: message => receive(message),
    onStorageUnsaved: () => say('کارهایت در این صفحه ذخیره نشد؛ شاید حافظهٔ دستگاه پر باشد.'),
  })
  const { frameKey, navigatedAway } = frame
  const send = useLatestCallback((command: FrameCommand) => frame.send(command))
  const { readyKey, isAwaited, countReady } = useFrameReadiness(frameKey)
  const { marks, requestMark, keepMark, removeMark } = useHtmlMarks({ resourceId, readyKey, send, say })
  const { busy, startCapture, finishCapture } = useHtmlCapture({
    send,
    onCaptured(captured) {
      setTool('read')
      setImage(captured)
    },
    onFailed: () => say('این بخش بریده نشد؛ یک بار دیگر امتحان کن.'),
  })

  function receive(message: FrameMessage) {
    switch (message.type) {
      case 'ready':
        return countReady()
      case 'selection':
        if (message.text && message.rect)
          return setMenu({ kind: 'selection', frameKey, text: message.text, rect: message.rect })
        // An empty selection closes only a selection menu; the menu of a tapped mark stays open.
        return setMenu(open => (open?.kind === 'selection' ? null : open))
      case 'marked':
        return keepMark(message.id, message.anchor)
      case 'mark-too-long':
        return say('این متن برای نشانه‌گذاری خیلی بلند است؛ بخش کوتاه‌تری انتخاب کن.')
      case 'mark-tap':
        return setMenu({ kind: 'mark', frameKey, id: message.id, rect: message.rect })
      case 'link':
        return setNotice({ text: 'لینک‌های بیرون از این فایل اینجا باز نمی‌شوند.', href: message.href })
      case 'captured':
        return finishCapture(message.dataUrl)
      case 'capture-failed':
        return finishCapture(null)
    }
  }

  // The scale is sent for each new ready key as well as for each change, because a document that
  // has just loaded has not yet been told it.
  useEffect(() => {
    if (readyKey) send({ type: 'text-scale', scale })
  }, [readyKey, scale, send])

  // The count is compared during rendering and stored along with the notice, so the render that
  // follows finds them equal and one return is told once. A count that goes back to 0 is recorded
  // without a notice.
  const [toldReturns, setToldReturns] = useState(0)
  if (navigatedAway !== toldReturns) {
    setToldReturns(navigatedAway)
    if (navigatedAway) say('این صفحه خواست به جای دیگری برود؛ برگردانده شد.')
  }

  // Each notice is a new object, so even a repeated text clears the old timer and gets its full
  // 4.2 seconds.
  useEffect(() => {
    if (!notice) return
    const timer = setTimeout(setNotice, noticeMs, null)
    return () => clearTimeout(timer)
  }, [notice])

  const clearSelection = () => send({ type: 'clear-selection' })
  return {
    frameRef,
    frame,
    isOpening: !frame.failed && (frame.loading || isAwaited),
    tool,
    // The menu is dropped, not just hidden, or it would show again on the return from cropping to
    // reading.
    chooseTool(next: HtmlTool) {
      setMenu(null)
      setTool(next)
    },
    scale,
    // The step is stored at once for a known resource, but the frame learns of it through the
    // effect that follows the scale.
    stepScale: (direction: 1 | -1) => setScale(stepHtmlScale(resourceId, scale, direction)),
    menu: menu?.frameKey === frameKey && tool === 'read' ? menu : null,
    closeMenu: () => setMenu(null),
    clearSelection,
    async copySelection(text: string) {
      say((await copyText(text)) ? 'کپی شد.' : 'کپی نشد؛ از منوی خود متن کپی کن.')
      clearSelection()
    },
    marks,
    requestMark,
    removeMark,
    busy,
    startCapture,
    image,
    dropImage: () => setImage(null),
    notice,
    closeNotice: () => setNotice(null),
  }
}
