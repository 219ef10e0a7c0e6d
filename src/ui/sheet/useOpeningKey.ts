import { useChangeCount } from '../motion/useChangeCount'

/**
 * Returns a key for a sheet's form. It changes each time the sheet opens, so the form starts afresh, but not when it
 * closes, so the form stays as it was while the sheet slides away.
 */
export const useOpeningKey = (open: boolean) => useChangeCount(open) - (open ? 0 : 1)
