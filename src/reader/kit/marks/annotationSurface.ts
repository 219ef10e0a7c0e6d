import type { PdfAnnotationObject } from '@embedpdf/models'
import type { AnnotationEvent } from '@embedpdf/plugin-annotation'
import type { AnnotationEdit, AnnotationSurface } from '../../marks/annotationBridge'
import type { Annotation } from '../../marks/annotationRecord'
import { collapseSpaces } from '../../notes/store/studyNote'
import { forgetEdits, type OpenPdf } from '../openPdf'

/** The text tools put a mark's quote into `custom`, and every mark gets the author "Guest". Neither field is stored. */
export function fromViewer({ custom, author, ...annotation }: PdfAnnotationObject): Annotation {
  const quote = annotation.contents || typeof custom?.text !== 'string' ? null : collapseSpaces(custom.text)
  return quote ? { ...annotation, contents: quote } : annotation
}

// biome-ignore lint/performance/useDomNodeTextContent: only the rendered text has the line breaks
const typedText = (field: HTMLElement) => field.innerText.replaceAll('\u00a0', ' ')

/**
 * Hands the viewer the text that is being typed on a page that is about to be unmounted. Otherwise the box would come
 * back with its old text, and its next move would store that.
 */
export function keepTypedText({ id, annotations }: OpenPdf, pageIndex: number) {
  const field = document.querySelector<HTMLElement>(`[data-pdf="${id}"] [contenteditable="true"]:focus`)
  if (!field) return
  const box = annotations.getSelectedAnnotations()[0]?.object
  if (box?.pageIndex === pageIndex) annotations.updateAnnotation(pageIndex, box.id, { contents: typedText(field) })
}

export function annotationSurface(pdf: OpenPdf): AnnotationSurface {
  const { annotations } = pdf

  function toEdit(event: AnnotationEvent): AnnotationEdit | null {
    if (event.type === 'loaded') return null
    if (event.type !== 'update') return { type: event.type, annotation: fromViewer(event.annotation) }
    // An update reports the record as it was before. A deleted mark stays in the viewer's list, flagged.
    const current = annotations.getAnnotationById(event.annotation.id)
    if (!current || current.commitState === 'deleted') return null
    const annotation = fromViewer(current.object)
    const strokesBefore = fromViewer(event.annotation).inkList?.length
    return { type: annotation.inkList?.length === strokesBefore ? 'update' : 'stroke', annotation }
  }

  /** The viewer learns the text of a box only when it loses the focus, which it never does if the reader is closed. */
  function typedEdit({ target }: Event): AnnotationEdit | null {
    if (!(target instanceof HTMLElement) || !target.closest(`[data-pdf="${pdf.id}"]`)) return null
    const [box] = annotations.getSelectedAnnotations()
    if (!box) return null
    return { type: 'update', annotation: { ...fromViewer(box.object), contents: typedText(target) } }
  }

  return {
    pageSize: pageIndex => pdf.pages[pageIndex]?.size,
    onEdit(listener) {
      const report = (edit: AnnotationEdit | null) => edit && listener(edit)
      const onInput = (event: Event) => report(typedEdit(event))
      const stop = annotations.onAnnotationEvent(event => report(toEdit(event)))
      document.addEventListener('input', onInput)
      return () => {
        stop()
        document.removeEventListener('input', onInput)
      }
    },
    show: records =>
      annotations.importAnnotations(records.map(record => ({ annotation: record as PdfAnnotationObject }))),
    hide(id) {
      const shown = annotations.getAnnotationById(id)
      if (!shown) return
      if (annotations.getSelectedAnnotationIds().includes(id)) annotations.deselectAnnotation()
      annotations.purgeAnnotation(shown.object.pageIndex, id)
      // Undo must not bring back a state of the mark that another device has replaced.
      forgetEdits(pdf.history, id)
    },
  }
}
