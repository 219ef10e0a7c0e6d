import { createPluginRegistration as register } from '@embedpdf/core'
import { type PdfPageObject, PdfTextAlignment } from '@embedpdf/models'
import { AnnotationPluginPackage, type AnnotationToolOverride } from '@embedpdf/plugin-annotation/react'
import { BookmarkPluginPackage } from '@embedpdf/plugin-bookmark'
import { CapturePluginPackage } from '@embedpdf/plugin-capture'
import { DocumentManagerPluginPackage } from '@embedpdf/plugin-document-manager'
import { HistoryPluginPackage } from '@embedpdf/plugin-history'
import { InteractionManagerPluginPackage } from '@embedpdf/plugin-interaction-manager'
import { RenderPluginPackage } from '@embedpdf/plugin-render'
import { RotatePluginPackage } from '@embedpdf/plugin-rotate'
import { ScrollPluginPackage } from '@embedpdf/plugin-scroll'
import { SearchPluginPackage } from '@embedpdf/plugin-search'
import { SelectionPluginPackage } from '@embedpdf/plugin-selection'
import { SpreadPluginPackage } from '@embedpdf/plugin-spread'
import { TilingPluginPackage } from '@embedpdf/plugin-tiling'
import { ViewportPluginPackage } from '@embedpdf/plugin-viewport'
import { ZoomMode, ZoomPluginPackage } from '@embedpdf/plugin-zoom'

/** Puts the first page of a pair on the right. Turning pairs round by CSS would give each the tiles of the other. */
const RightToLeftSpreadPackage: typeof SpreadPluginPackage = {
  ...SpreadPluginPackage,
  create(registry, config) {
    const plugin = SpreadPluginPackage.create(registry, config)
    const internals = plugin as unknown as { getSpreadPages: (documentId?: string) => PdfPageObject[][] }
    const leftToRight = internals.getSpreadPages.bind(plugin)
    internals.getSpreadPages = documentId => leftToRight(documentId).map(pair => pair.toReversed())
    return plugin
  },
}

const newText = { contents: 'اینجا بنویس', textAlign: PdfTextAlignment.Right }

const toolSettings = [
  // A mark that stayed selected would take the colour that the student picks for the next one.
  ...['highlight', 'underline', 'squiggly', 'strikeout', 'ink', 'inkHighlighter'].map(id => ({
    id,
    behavior: { selectAfterCreate: false },
  })),
  {
    id: 'freeText',
    defaults: newText,
    clickBehavior: { enabled: true, defaultSize: { width: 180, height: 56 }, defaultContent: newText.contents },
  },
  { id: 'freeTextCallout', defaults: newText },
] as AnnotationToolOverride[]

/** Light mode keeps fewer and smaller pictures, for phones that ran out of memory in a book. */
export const viewerPlugins = (isLight: boolean) => [
  register(DocumentManagerPluginPackage),
  register(ViewportPluginPackage),
  register(RightToLeftSpreadPackage),
  register(ScrollPluginPackage, { defaultBufferSize: isLight ? 1 : 2 }),
  register(RenderPluginPackage),
  register(TilingPluginPackage),
  register(ZoomPluginPackage, { defaultZoomLevel: ZoomMode.Automatic, maxZoom: isLight ? 3 : 5 }),
  register(InteractionManagerPluginPackage),
  register(SelectionPluginPackage, { marquee: { enabled: false }, maxCachedGeometries: 12, menuHeight: 130 }),
  register(HistoryPluginPackage),
  // Marks live in the marks store. Nothing is written into the PDF.
  register(AnnotationPluginPackage, { autoCommit: false, tools: toolSettings }),
  register(SearchPluginPackage),
  register(BookmarkPluginPackage),
  register(CapturePluginPackage, { scale: 2 }),
  // Without this plugin, a rotated page lies unturned in a box of the wrong shape.
  register(RotatePluginPackage),
]
