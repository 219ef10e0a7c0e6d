import type { Dispatch, ReactNode } from 'react'
import type { PageArea } from '../capture/toPageCapture'
import type { HeldCapture } from '../capture/useCapture'
import type { OpenPdf } from '../kit/openPdf'
import type { Annotation } from '../marks/annotationRecord'
import type { ReaderNotesProps } from '../notes/ReaderNotesHost'
import type { ReaderScreenProps } from '../readerProps'
import type { ReaderAction, ReaderState } from '../state/readerState'
import type { SpreadGrouping } from '../state/spread'
import type { EditHistory } from '../toolbar/ToolOptions'

/** What the workspace needs of the pages that it frames. */
export interface WorkspacePages extends EditHistory {
  page: number
  totalPages: number
  /** The current page and the one beside it. */
  shownPages: number[]
  /** With an area, that part of the page is brought into view. */
  goToPage: (page: number, area?: PageArea) => void
  turn: (direction: 1 | -1) => void
  spreadGrouping: SpreadGrouping
  setSpreadGrouping: ((grouping: SpreadGrouping) => void) | null
  zoomPercent: number
  zoomIn: () => void
  zoomOut: () => void
  fitWidth: () => void
  fitPage: () => void
  annotations: Annotation[]
  removeAnnotation: (id: string) => void
}

export interface WorkspaceProps extends ReaderScreenProps, ReaderNotesProps {
  state: ReaderState
  dispatch: Dispatch<ReaderAction>
  /** It is null while the book has no file. */
  pdf: OpenPdf | null
  pages: WorkspacePages
  capture: HeldCapture | null
  onClearCapture: () => void
  onPlaceNoteHere?: () => void
  body: ReactNode
}
