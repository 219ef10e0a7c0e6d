import { AppProviders } from './AppProviders'
import { CurrentPage } from './routes'

export const App = () => (
  <AppProviders>
    <CurrentPage />
  </AppProviders>
)
