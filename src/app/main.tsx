import '@/ui/styles/global.css'
import { createRoot } from 'react-dom/client'
import { ignoreAnimationRounds } from './ignoreAnimationRounds'

ignoreAnimationRounds()

const root = createRoot(document.getElementById('app')!)

// The mode is known at build time, so production builds drop this branch and the development pages with it.
if (import.meta.env.MODE !== 'production' && location.pathname.startsWith('/dev/')) {
  const { default: DevPage } = await import('./dev/DevPage')
  root.render(<DevPage />)
} else {
  const { App } = await import('./App')
  root.render(<App />)
}
