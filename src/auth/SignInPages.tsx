import { usePath } from '@/core/history/router'
import { OtpLoginScreen } from './code/OtpLoginScreen'
import { MobileLoginScreen } from './mobile/MobileLoginScreen'
import { PasswordLoginScreen } from './PasswordLoginScreen'

/** All sign-in pages are loaded together, so that the next one opens at once on any network. */
export function SignInPages() {
  const path = usePath()
  if (path.startsWith('/auth/otp')) return <OtpLoginScreen />
  if (path.startsWith('/auth/password')) return <PasswordLoginScreen />
  return <MobileLoginScreen />
}
