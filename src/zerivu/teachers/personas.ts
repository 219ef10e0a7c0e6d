import type { IconName } from '@/ui/icons/iconArt'

/** How one of the tutor's teachers looks. Their names come from the server. */
interface TeacherPersona {
  icon: IconName
  /** Red, green and blue, or the property that holds them: "184 240 60". */
  tone: string
  portrait?: string
  face?: string
}

const withPictures = (icon: IconName, tone: string, name: string): TeacherPersona => ({
  icon,
  tone,
  portrait: `/images/teachers/${name}-paper3d.webp`,
  face: `/images/teachers/${name}-face.webp`,
})

const teacherPersonas = new Map<string, TeacherPersona>([
  ['professor', withPictures('badge', 'var(--vm-violet-rgb)', 'professor')],
  ['konkur_coach', withPictures('target', '255 138 61', 'konkur-coach')],
  ['beginner', withPictures('chat', '184 240 60', 'beginner')],
  ['storyteller', withPictures('book', 'var(--vm-info-rgb)', 'storyteller')],
  ['kid', withPictures('leaf', 'var(--vm-gold-rgb)', 'kid')],
])

/** The server may have teachers that this version doesn't know. */
const unknownTeacher: TeacherPersona = { icon: 'user', tone: '184 240 60' }

export const personaOf = (id: string): TeacherPersona => teacherPersonas.get(id) ?? unknownTeacher
