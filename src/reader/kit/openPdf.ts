import type { PluginRegistry } from '@embedpdf/core'
import type { PdfDocumentObject } from '@embedpdf/models'
import type { AnnotationCommandMetadata, AnnotationPlugin } from '@embedpdf/plugin-annotation'
import type { CapturePlugin } from '@embedpdf/plugin-capture'
import type { HistoryPlugin, HistoryScope } from '@embedpdf/plugin-history'
import type { InteractionManagerPlugin } from '@embedpdf/plugin-interaction-manager'
import type { RenderPlugin } from '@embedpdf/plugin-render'
import type { ScrollPlugin } from '@embedpdf/plugin-scroll'
import type { SearchPlugin } from '@embedpdf/plugin-search'
import type { SelectionPlugin } from '@embedpdf/plugin-selection'
import type { SpreadPlugin } from '@embedpdf/plugin-spread'
import type { TilingPlugin } from '@embedpdf/plugin-tiling'
import type { ViewportPlugin } from '@embedpdf/plugin-viewport'
import type { ZoomPlugin } from '@embedpdf/plugin-zoom'

/** An open document with the viewer's facilities for it. Code outside the kit only hands it on. */
export type OpenPdf = ReturnType<typeof toOpenPdf>

export function toOpenPdf(registry: PluginRegistry, { id, pages }: PdfDocumentObject) {
  // These have operations that exist only for all documents together.
  const all = {
    annotations: registry.getPlugin<AnnotationPlugin>('annotation')!.provides(),
    capture: registry.getPlugin<CapturePlugin>('capture')!.provides(),
    modes: registry.getPlugin<InteractionManagerPlugin>('interaction-manager')!.provides(),
    scroll: registry.getPlugin<ScrollPlugin>('scroll')!.provides(),
    selection: registry.getPlugin<SelectionPlugin>('selection')!.provides(),
    viewport: registry.getPlugin<ViewportPlugin>('viewport')!.provides(),
  }
  const viewportPlugin = registry.getPlugin<ViewportPlugin>('viewport')!
  return {
    id,
    pages,
    all,
    annotations: all.annotations.forDocument(id),
    capture: all.capture.forDocument(id),
    modes: all.modes.forDocument(id),
    scroll: all.scroll.forDocument(id),
    selection: all.selection.forDocument(id),
    viewport: all.viewport.forDocument(id),
    /**
     * The element scrolls in the next frame. The layout is told now, or it would ask for the pages of the old place.
     */
    jumpTo(x: number, y: number) {
      viewportPlugin.setViewportScrollMetrics(id, { scrollLeft: x, scrollTop: y })
      all.viewport.forDocument(id).scrollTo({ x, y, behavior: 'instant' })
    },
    history: registry.getPlugin<HistoryPlugin>('history')!.provides().forDocument(id),
    render: registry.getPlugin<RenderPlugin>('render')!.provides().forDocument(id),
    search: registry.getPlugin<SearchPlugin>('search')!.provides().forDocument(id),
    spread: registry.getPlugin<SpreadPlugin>('spread')!.provides().forDocument(id),
    tiling: registry.getPlugin<TilingPlugin>('tiling')!.provides().forDocument(id),
    zoom: registry.getPlugin<ZoomPlugin>('zoom')!.provides().forDocument(id),
  }
}

/** The topic under which the viewer keeps the history of marks. */
export const markHistory = 'annotations'

export function forgetEdits(history: Pick<HistoryScope, 'purgeByMetadata'>, id: string) {
  history.purgeByMetadata<AnnotationCommandMetadata>(edit => !!edit?.annotationIds.includes(id), markHistory)
}
