import type { PluginRegistry } from '@embedpdf/core'
import { EmbedPDF, useRegistry } from '@embedpdf/core/react'
import { type PdfDocumentObject, PdfErrorCode } from '@embedpdf/models'
import type { AnnotationPlugin } from '@embedpdf/plugin-annotation'
import type { DocumentManagerPlugin } from '@embedpdf/plugin-document-manager'
import type { HistoryPlugin } from '@embedpdf/plugin-history'
import { type ReactNode, useState } from 'react'
import type { StartedEngine } from './engine/startPdfEngine'
import { improvePens } from './marks/improvePens'
import { forgetEdits, type OpenPdf, toOpenPdf } from './openPdf'
import { viewerPlugins } from './viewerPlugins'

interface DocumentStates {
  loading: ReactNode
  /** Shown for a file that needs a password, and for a broken or missing one. */
  failure: (isLocked: boolean) => ReactNode
  children: (pdf: OpenPdf) => ReactNode
}

interface PdfViewerProps extends DocumentStates {
  engine: StartedEngine
  /** These three are read once. Give the viewer a new key for another file. */
  url: string
  name: string
  isLight: boolean
}

// If the file's permission flags were obeyed, a restricted book would silently take no marks and give no text.
const config = { permissions: { enforceDocumentPermissions: false } }

/** Opens a PDF file for as long as it is mounted. */
export function PdfViewer({ engine, url, name, isLight, ...states }: PdfViewerProps) {
  // A new list of plugins would open the document again.
  const [plugins] = useState(() => viewerPlugins(isLight))

  async function open(registry: PluginRegistry) {
    const history = registry.getPlugin<HistoryPlugin>('history')!.provides()
    improvePens(registry.getPlugin<AnnotationPlugin>('annotation')!.provides(), id => forgetEdits(history, id))
    const documents = registry.getPlugin<DocumentManagerPlugin>('document-manager')!.provides()
    const { task } = await documents.openDocumentUrl({ url, name }).toPromise()
    // The package doesn't close a document that was still opening when the viewer went away, and the engine lives on.
    task.wait(
      document => registry.isDestroyed() && engine.closeDocument(document),
      () => {},
    )
  }

  return (
    <EmbedPDF engine={engine} plugins={plugins} config={config} onInitialized={open}>
      <DocumentGate {...states} />
    </EmbedPDF>
  )
}

function DocumentGate({ loading, failure, children }: DocumentStates) {
  const { registry, pluginsReady, activeDocument } = useRegistry()
  if (activeDocument?.status === 'error') return failure(activeDocument.errorCode === PdfErrorCode.Password)
  if (!registry || !pluginsReady || !activeDocument?.document) return loading
  return (
    <OpenDocument key={activeDocument.id} registry={registry} document={activeDocument.document}>
      {children}
    </OpenDocument>
  )
}

interface OpenDocumentProps extends Pick<DocumentStates, 'children'> {
  registry: PluginRegistry
  document: PdfDocumentObject
}

function OpenDocument({ registry, document, children }: OpenDocumentProps) {
  const [pdf] = useState(() => toOpenPdf(registry, document))
  return children(pdf)
}
