type DateParts = Partial<Record<Intl.DateTimeFormatPartTypes, string>>

/**
 * Returns the parts of a date by their names. How a browser writes a whole date changes with its version, also for the
 * same country, so a program must not read the text.
 */
export const datePartsOf = (format: Intl.DateTimeFormat, instant: number): DateParts =>
  Object.fromEntries(format.formatToParts(instant).map(({ type, value }) => [type, value]))
