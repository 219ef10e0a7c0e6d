import type { PdfAnnotationObject } from '@embedpdf/models'
import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { randomId } from '@/core/randomId'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { collapseSpaces } from '../../notes/store/studyNote'
import { isStyledTool, type ReaderToolId, type TextToolId } from '../../state/readerTools'
import { changedControls, restylePatch, type ToolStyle, toolDefaults } from '../../state/toolStyle'
import { markHistory, type OpenPdf } from '../openPdf'
import { fromViewer } from './annotationSurface'

/** The marks of an open document, and what the student can do to them and to selected text. */
export function useMarks(pdf: OpenPdf, tool: ReaderToolId, style: ToolStyle, onErased: () => void) {
  const { annotations, history, selection } = pdf
  const { byUid, selectedUids } = useSyncExternalStore(annotations.onStateChange, annotations.getState)
  const canUndo = useSyncExternalStore(history.onHistoryChange, () => history.canUndo(markHistory))
  const canRedo = useSyncExternalStore(history.onHistoryChange, () => history.canRedo(markHistory))

  const selected = tool !== 'eraser' && selectedUids.length === 1 ? byUid[selectedUids[0]!]?.object : undefined
  const selectedTool = selected && annotations.findToolForAnnotation(selected)?.id
  const selectedMark =
    selected && selectedTool && isStyledTool(selectedTool) ? { ...fromViewer(selected), tool: selectedTool } : null

  function remove(id: string) {
    const mark = annotations.getAnnotationById(id)
    if (mark && mark.commitState !== 'deleted') annotations.deleteAnnotation(mark.object.pageIndex, id)
  }

  function deleteSelected() {
    const ids = annotations.getSelectedAnnotationIds()
    if (ids.length === 0) return
    annotations.deselectAnnotation()
    for (const id of ids) remove(id)
    onErased()
  }

  // The eraser is picked in a sheet that closes at once, so a second tap there hits the page.
  const isStrayTap = useStrayTap(tool)
  const erase = useEffectEvent(() => {
    if (!annotations.getSelectedAnnotationIds().length) return
    if (isStrayTap({ detail: 1 }, 'final')) annotations.deselectAnnotation()
    else deleteSelected()
  })
  useEffect(() => {
    // A mark that is selected when the student picks the eraser is only deselected.
    annotations.deselectAnnotation()
    // The viewer's store can't take a change while it is reporting one.
    if (tool === 'eraser') return annotations.onStateChange(() => queueMicrotask(erase))
  }, [annotations, tool])

  const last = useRef({ tool, style })
  const restyleSelected = useEffectEvent(() => {
    // Another tool may bring its own colour, which is not meant for the mark that is still selected.
    const changed = last.current.tool === tool ? changedControls(last.current.style, style) : []
    last.current = { tool, style }
    const patch = selectedMark && restylePatch(selectedMark.tool, selectedMark, style, changed)
    if (patch) annotations.updateAnnotation(selectedMark.pageIndex, selectedMark.id, patch)
  })
  useEffect(() => restyleSelected(), [tool, style])

  /** Returns the selected text on one line, which is empty if it can't be read, and clears the selection. */
  async function readSelection() {
    const reading = selection.getSelectedText().toPromise()
    selection.clear()
    return collapseSpaces((await reading.catch(() => [])).join(' '))
  }

  async function markSelection(textTool: TextToolId) {
    const parts = selection.getFormattedSelection()
    const contents = await readSelection()
    const look = { ...pdf.all.annotations.getTool(textTool)?.defaults, ...toolDefaults(textTool, style) }
    for (const part of parts) {
      const mark = { ...look, ...part, id: randomId(), contents, created: new Date(), flags: ['print'] }
      annotations.createAnnotation(part.pageIndex, mark as PdfAnnotationObject)
    }
  }

  return {
    annotations: Object.values(byUid).flatMap(mark => (mark.commitState === 'deleted' ? [] : fromViewer(mark.object))),
    selectedMark,
    deleteSelected,
    removeAnnotation: remove,
    selectionPage: () => selection.getFormattedSelection().map(part => part.pageIndex + 1)[0],
    readSelection,
    markSelection,
    canUndo,
    canRedo,
    undo: () => history.undo(markHistory),
    redo: () => history.redo(markHistory),
  }
}
