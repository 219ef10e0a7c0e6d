/** The background of a picker's row, which stands out while it is the chosen one. */
export const pickerRowLook = (active: boolean) =>
  active ? 'bg-brand-quiet inset-ring inset-ring-brand-mark' : 'hover:bg-hover'
