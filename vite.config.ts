import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { joinScripts } from './src/app/head/joinScripts.ts'
import { staticPages } from './src/app/head/staticPages.ts'
import { unusedFiles } from './src/app/head/unusedFiles.ts'
import { fetchAheadPlugin } from './src/core/launch/fetchAheadPlugin.ts'
import { backgroundWorker } from './src/core/worker/buildWorker.ts'
import { frameScripts } from './src/reader/html/frame/frameScriptPlugin.ts'
import { pdfiumFiles } from './src/reader/kit/pdfiumFiles.ts'
import { restLoopsPlugin } from './src/ui/motion/restLoopsPlugin.ts'

export default defineConfig({
  plugins: [
    react({ compiler: true }),
    tailwind(),
    staticPages(),
    fetchAheadPlugin(),
    joinScripts(),
    pdfiumFiles(),
    frameScripts(),
    unusedFiles(),
    backgroundWorker(),
  ],
  css: { postcss: { plugins: [restLoopsPlugin] } },
  worker: { format: 'es' },
  resolve: { tsconfigPaths: true },
  build: {
    // The oldest browsers that the app runs in. scripts/oldestBrowsers.test.ts refuses what they lack.
    target: ['chrome111', 'safari16.4', 'firefox115'],
    // The tutor and the formula editor are large, but load late. `npm run size` watches what the first screen needs.
    chunkSizeWarningLimit: 1000,
  },
})
