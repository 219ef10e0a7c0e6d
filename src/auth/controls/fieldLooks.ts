/**
 * Holds the class names for each state of a field, split by the part they colour, so that a field
 * picks one state and applies it to its row, caption and icon tile alike.
 */
type FieldState = 'error' | 'focused' | 'valid' | 'rest'

/** The look of a field's row, and of its caption and icon. */
export const fieldLooks: Record<FieldState, { row: string; text: string; tile: string }> = {
  error: {
    row: 'inset-ring-2 inset-ring-danger shadow-[0_0_0_4px_rgb(var(--vm-danger-rgb)/14%)]',
    text: 'text-danger',
    tile: 'bg-danger-quiet text-danger',
  },
  focused: {
    row: 'inset-ring-2 inset-ring-brand-mark shadow-[0_0_0_4px_rgb(var(--vm-brand-text-rgb)/15%)]',
    text: 'text-brand-text',
    tile: 'bg-brand-quiet text-brand-text',
  },
  valid: { row: 'inset-ring inset-ring-brand-mark/50', text: 'text-faint', tile: 'bg-raised text-mut' },
  rest: { row: 'inset-ring inset-ring-line-strong', text: 'text-faint', tile: 'bg-raised text-mut' },
}

/**
 * The part of the row that no state changes. It has no outline of its own, so it must be joined
 * with a `row` look; the transition then fades between the looks' rings.
 */
export const fieldRow =
  'flex cursor-text items-center gap-3 rounded-[20px] bg-field transition-[box-shadow,background-color] duration-200'
