/*
 * Maps each kind of note content to an icon, and `satisfies` makes a kind without one a type
 * error.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import type { NoteKind } from './store/studyNote'

const icons = {
  text: 'notes',
  sketch: 'pen',
  image: 'image',
  video: 'video',
  audio: 'mic',
  file: 'doc',
} satisfies Record<NoteKind, IconName>

export function NoteKindIcon({ kind, size }: { kind: NoteKind; size?: number }) {
  return <Icon name={icons[kind]} size={size} />
}
