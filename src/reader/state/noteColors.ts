/** The palette of marks and study notes. A colour is stored and passed around as its key. */
export const noteColors = {
  amber: { label: 'زرد', value: '#FBBF24' },
  emerald: { label: 'سبز', value: '#34D399' },
  sky: { label: 'آبی', value: '#38BDF8' },
  violet: { label: 'بنفش', value: '#A78BFA' },
  rose: { label: 'صورتی', value: '#FB7185' },
  ink: { label: 'مشکی', value: '#1F2937' },
} as const

export type NoteColor = keyof typeof noteColors

/** The keys in the order in which the swatches are shown. */
export const noteColorKeys = Object.keys(noteColors) as NoteColor[]

/** Returns the key of the palette colour with this value, whatever the case of its letters. */
export const findNoteColor = (value: string | undefined) =>
  noteColorKeys.find(key => noteColors[key].value === value?.toUpperCase())
