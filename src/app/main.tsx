import '@/ui/styles/global.css'
import { createRoot } from 'react-dom/client'

const root = createRoot(document.getElementById('app')!)

// Production builds have no development pages, and nothing of this branch.
if (import.meta.env.MODE !== 'production' && location.pathname.startsWith('/dev/')) {
  const { default: DevPage } = await import('./dev/DevPage')
  root.render(<DevPage />)
} else {
  const { App } = await import('./App')
  root.render(<App />)
}
