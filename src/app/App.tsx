import { captureLinkCodes } from '@/auth/gifts/linkCodes'
import { captureSignupSource } from '@/auth/gifts/signupSource'
import { AppProviders } from './AppProviders'
import { CurrentPage } from './routes'

// Before anything is drawn: the guards may leave the address, and what it brought with it.
captureLinkCodes()
captureSignupSource()

export const App = () => (
  <AppProviders>
    <CurrentPage />
  </AppProviders>
)
