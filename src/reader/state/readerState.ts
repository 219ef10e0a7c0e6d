import type { NoteColor } from './noteColors'
import { isWritingTool, type ReaderToolId } from './readerTools'
import type { ToolStyle } from './toolStyle'

export type SidebarTab = 'outline' | 'thumbnails' | 'bookmarks'

/** What one open reader screen remembers. None of it is stored. */
export interface ReaderState extends ToolStyle {
  tool: ReaderToolId
  /** Writing and marking each have their own colour. `color` is the one in use, and this keeps the other. */
  otherColor: NoteColor
  sidebarOpen: boolean
  sidebarTab: SidebarTab
  notesOpen: boolean
  searchOpen: boolean
  /** Focus mode, which hides the bars and the panels. */
  immersive: boolean
  /** A line that is shown over the page for a moment. */
  status: string
}

export type ReaderAction =
  | { type: 'setTool'; tool: ReaderToolId }
  | { type: 'resetTool' }
  | { type: 'setColor'; color: NoteColor }
  | { type: 'setFill'; fill: NoteColor | null }
  | { type: 'setStrokeWidth'; width: number }
  | { type: 'setFontSize'; size: number }
  | { type: 'toggleSidebar'; tab?: SidebarTab }
  | { type: 'setSidebarTab'; tab: SidebarTab }
  | { type: 'toggleNotes' }
  | { type: 'toggleSearch' }
  | { type: 'closeOverlays' }
  | { type: 'toggleImmersive' }
  | { type: 'setStatus'; status: string }

export const initialReaderState = (): ReaderState => ({
  tool: 'read',
  color: 'amber',
  otherColor: 'ink',
  fill: null,
  strokeWidth: 4,
  fontSize: 14,
  sidebarOpen: false,
  sidebarTab: 'outline',
  notesOpen: false,
  searchOpen: false,
  immersive: false,
  status: '',
})

const takeTool = (state: ReaderState, tool: ReaderToolId): ReaderState =>
  isWritingTool(tool) === isWritingTool(state.tool)
    ? { ...state, tool }
    : { ...state, tool, color: state.otherColor, otherColor: state.color }

/** A new note takes the colour for marking, also while a pen is in hand. */
export const newNoteColor = ({ tool, color, otherColor }: ReaderState) => (isWritingTool(tool) ? otherColor : color)

export function readerReducer(state: ReaderState, action: ReaderAction): ReaderState {
  switch (action.type) {
    case 'setTool':
      // A second tap on a tool puts it away.
      return takeTool(state, action.tool === state.tool ? 'read' : action.tool)
    case 'resetTool':
      return state.tool === 'read' ? state : takeTool(state, 'read')
    case 'setColor':
      return { ...state, color: action.color }
    case 'setFill':
      return { ...state, fill: action.fill }
    case 'setStrokeWidth':
      return { ...state, strokeWidth: action.width }
    case 'setFontSize':
      return { ...state, fontSize: action.size }
    case 'toggleSidebar': {
      const sidebarTab = action.tab ?? state.sidebarTab
      return { ...state, sidebarTab, sidebarOpen: !state.sidebarOpen || sidebarTab !== state.sidebarTab }
    }
    case 'setSidebarTab':
      return { ...state, sidebarTab: action.tab, sidebarOpen: true }
    case 'toggleNotes':
      return { ...state, notesOpen: !state.notesOpen }
    case 'toggleSearch':
      return { ...state, searchOpen: !state.searchOpen }
    case 'closeOverlays':
      return { ...state, searchOpen: false, notesOpen: false }
    case 'toggleImmersive':
      return { ...state, immersive: !state.immersive, sidebarOpen: false, notesOpen: false, searchOpen: false }
    case 'setStatus':
      return { ...state, status: action.status }
    default:
      return state
  }
}
