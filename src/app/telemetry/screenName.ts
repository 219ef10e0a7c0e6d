import type { NavEntry } from '@/core/nav/navEntry'

/** The name by which usage events and error reports know a screen. */
export function screenNameOf(entry: NavEntry): string {
  switch (entry.kind) {
    case 'tab':
      return `tab_${entry.tab}`
    case 'bookSection':
      return `book_${entry.section}`
    case 'reader':
      return entry.attachment ? 'reader_attachment' : 'reader'
    case 'ai':
      return 'zerivu'
    case 'focus':
      return 'focus_mode'
    case 'studyCrowd':
      return 'study_crowd'
    case 'memory':
      return 'zerivu_memory'
    default:
      return entry.kind
  }
}
