/*
 * Registers a page for marquee capture and draws the dashed frame while a preview area exists. The
 * area is kept in unscaled page units and multiplied by the zoom level on drawing.
 */
import type { Rect } from '@embedpdf/models'
import { useEffect, useEffectEvent, useState } from 'react'
import { useStore } from 'zustand'
import type { OpenPdf } from '../openPdf'
import type { PageZoom } from '../view/pageZoom'

interface CaptureMarqueeProps {
  pdf: OpenPdf
  zoom: PageZoom
  pageIndex: number
  /** Called when the drag ends. The picture follows through the controller. */
  onCommit: () => void
}

/** The rectangle that the student drags over a page to cut it out. */
export function CaptureMarquee({ pdf, zoom, pageIndex, onCommit }: CaptureMarqueeProps) {
  const scale = useStore(zoom.store, ({ level }) => level)
  const [area, setArea] = useState<Rect | null>(null)
  const commit = useEffectEvent(onCommit)
  // The returned function unregisters the page on unmount or before registering it at a new scale.
  // `onCommit` goes through an effect event, so a new callback doesn't register the page again.
  useEffect(
    () =>
      pdf.all.capture.registerMarqueeOnPage({
        documentId: pdf.id,
        pageIndex,
        scale,
        callback: { onPreview: setArea, onCommit: () => commit() },
      }),
    [pdf, pageIndex, scale],
  )

  if (!area) return null
  return (
    <div
      className="pointer-events-none absolute z-10 rounded-[3px] bg-brand/15 outline-2 outline-brand-mark outline-dashed"
      style={{
        left: area.origin.x * scale,
        top: area.origin.y * scale,
        width: area.size.width * scale,
        height: area.size.height * scale,
      }}
    />
  )
}
