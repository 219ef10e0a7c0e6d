import { captureLinkCodes, dropKeptInvitations } from '@/auth/gifts/linkCodes'
import { captureSignupSource } from '@/auth/gifts/signupSource'
import { AppProviders } from './AppProviders'
import { CurrentPage } from './routes'

// These run before the first render, because the sign-in guards may redirect and drop the codes in the URL.
captureLinkCodes()
captureSignupSource()
dropKeptInvitations()

export const App = () => (
  <AppProviders>
    <CurrentPage />
  </AppProviders>
)
