import { useEffect, useLayoutEffect } from 'react'
import { useCanHover } from '@/ui/env/signals'
import { isStyledTool, type ReaderToolId } from '../../state/readerTools'
import { type ToolStyle, toolDefaults } from '../../state/toolStyle'
import type { OpenPdf } from '../openPdf'

/** Puts the viewer into the mode of the reader's tool. */
export function useToolModes(pdf: OpenPdf, tool: ReaderToolId, style: ToolStyle) {
  const canHover = useCanHover()

  // The pages drop their tools in their effects' cleanup. Before that, a tool is told that it is put away, and makes a
  // mark of what is half drawn.
  useLayoutEffect(() => {
    // A finger can either scroll or select text. A mouse can do both.
    const scrollsByTouch = tool === 'read' || tool === 'note'
    const selectsText = canHover || !scrollsByTouch
    pdf.all.selection.enableForMode('pointerMode', { enableSelection: selectsText, showSelectionRects: true }, pdf.id)
    if (!selectsText) pdf.selection.clear()
    activatePointerMode(pdf, scrollsByTouch)

    if (isStyledTool(tool)) pdf.annotations.setActiveTool(tool)
    const stopCapturing = tool === 'snapshot' ? keepCapturing(pdf) : undefined
    return () => {
      stopCapturing?.()
      // The reader can be left with the tool in hand.
      pdf.modes.activate('pointerMode')
    }
  }, [pdf, tool, canHover])

  useEffect(() => {
    if (isStyledTool(tool)) pdf.all.annotations.setToolDefaults(tool as string, { ...toolDefaults(tool, style) })
  }, [pdf, tool, style])
}

function activatePointerMode({ all, modes }: OpenPdf, scrollsByTouch: boolean) {
  const mode = { scope: 'page', exclusive: false, wantsRawTouch: !scrollsByTouch } as const
  all.modes.registerMode({ ...mode, id: 'pointerMode', cursor: 'auto' })
  // The pages read a mode's settings only when the mode changes, hence the way through another one.
  all.modes.registerMode({ ...mode, id: 'readerTouchRefresh' })
  modes.activate('readerTouchRefresh')
  modes.activate('pointerMode')
}

/** The viewer leaves its capture mode after each drag, even if no picture comes of it. Returns its cleanup. */
function keepCapturing({ capture }: OpenPdf) {
  let timer: ReturnType<typeof setTimeout> | undefined
  capture.enableMarqueeCapture()
  const stop = capture.onStateChange(({ isMarqueeCaptureActive }) => {
    clearTimeout(timer)
    if (!isMarqueeCaptureActive) timer = setTimeout(capture.enableMarqueeCapture)
  })
  return () => {
    stop()
    clearTimeout(timer)
  }
}
