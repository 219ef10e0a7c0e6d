import '@/ui/styles/global.css'
import { createRoot } from 'react-dom/client'
import { isUnusableFile } from '@/core/launch/chunkLoadError'
import { reportFault } from '@/core/launch/reportFault'
import { ignoreAnimationRounds } from './ignoreAnimationRounds'
import { leaveFaultyBuild } from './leaveFaultyBuild'

ignoreAnimationRounds()

const root = createRoot(document.getElementById('app')!, {
  // React has removed the whole page, so not even the button that tries again is left.
  onUncaughtError: error => {
    reportFault(error, 'app_root')
    void leaveFaultyBuild()
  },
})

// The mode is known at build time, so production builds drop this branch and the development pages with it.
if (import.meta.env.MODE !== 'production' && location.pathname.startsWith('/dev/')) {
  const { default: DevPage } = await import('./dev/DevPage')
  root.render(<DevPage />)
} else {
  const { App } = await import('./App').catch(error => {
    // The script in the page's head fetches the first files anew and begins again.
    if (isUnusableFile(error)) dispatchEvent(new Event('velmor:lost-start'))
    throw error
  })
  root.render(<App />)
}
