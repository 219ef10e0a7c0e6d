import { useEffect, useEffectEvent, useState } from 'react'
import type { PageCapture } from '../pageCapture'
import { type FrameCommand, type FrameRect, pngAddressStart } from './frame/frameProtocol'

const giveUpMs = 15_000

/** Returns null for an address whose content is not base64. */
function decodePng(dataUrl: string): PageCapture | null {
  try {
    const text = atob(dataUrl.slice(pngAddressStart.length))
    const bytes = new Uint8Array(text.length).map((_, index) => text.charCodeAt(index))
    return { blob: new Blob([bytes], { type: 'image/png' }), mediaType: 'image/png', extension: 'png' }
  } catch {
    return null
  }
}

interface HtmlCaptureOptions {
  send: (command: FrameCommand) => void
  onCaptured: (image: PageCapture) => void
  onFailed: () => void
}

/** Asks the frame for a picture of a rectangle, and waits for it. */
export function useHtmlCapture({ send, onCaptured, onFailed }: HtmlCaptureOptions) {
  const [busy, setBusy] = useState(false)

  /** Takes the frame's reply, which is null for a failure. A reply that nobody waits for is forged or too late. */
  function finishCapture(dataUrl: string | null) {
    if (!busy) return
    setBusy(false)
    const image = dataUrl && decodePng(dataUrl)
    if (image) onCaptured(image)
    else onFailed()
  }

  const giveUp = useEffectEvent(() => finishCapture(null))
  useEffect(() => {
    if (!busy) return
    const timer = setTimeout(() => giveUp(), giveUpMs)
    return () => clearTimeout(timer)
  }, [busy])

  function startCapture(rect: FrameRect) {
    setBusy(true)
    send({ type: 'capture', rect })
  }

  return { busy, startCapture, finishCapture }
}
