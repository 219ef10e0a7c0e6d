export const longestName = 64
const tooLong = 'حداکثر ۶۴ حرف.'

/** What is wrong with the names as typed; nothing when they will do. */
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
