export const longestName = 64
const tooLong = 'حداکثر ۶۴ حرف.'

/** Returns what is wrong with the typed names, or nothing if they are valid. */
export function checkNames({ firstName, lastName }: { firstName: string; lastName: string }): {
  firstName?: string
  lastName?: string
} {
  const check = (name: string, empty: string) => {
    const { length } = name.trim()
    if (!length) return empty
    return length > longestName ? tooLong : undefined
  }
  return {
    firstName: check(firstName, 'اسمت رو بنویس.'),
    lastName: check(lastName, 'فامیلی‌ات رو بنویس.'),
  }
}
