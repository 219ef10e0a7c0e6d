import type { Session } from '@/core/session/records'
import type { SessionTokens } from '../core/session'
import type { Account } from '../core/state'
import { userOf } from '../onboarding/profile'

export function sessionAnswer(account: Account, tokens: SessionTokens): Session {
  const { onboarded } = account.profile
  return {
    user: userOf(account),
    onboarding_required: !onboarded,
    password_enabled: account.auth.password !== null,
    // The first steps of onboarding show the gift, also after a reload.
    signup_gift: onboarded ? null : account.auth.signup_gift,
    ...tokens,
  }
}
