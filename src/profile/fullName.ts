import type { User } from '@/core/session/records'

/** First and last name, as far as they are known. */
export const fullName = (user: Pick<User, 'first_name' | 'last_name'> | undefined) =>
  [user?.first_name, user?.last_name]
    .map(part => part?.trim())
    .filter(Boolean)
    .join(' ')
