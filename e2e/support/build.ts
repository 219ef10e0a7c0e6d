import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import path from 'node:path'
import { dist } from './dist'

const root = path.resolve(import.meta.dirname, '../..')

/** One build for all browser tests, as it ships. */
export default function buildForTests() {
  if (process.env.E2E_DIST && existsSync(path.join(dist, 'index.html'))) return
  buildApp(dist)
}

/** Builds the app as it ships, with the given build settings. */
export function buildApp(outDir: string, settings: Record<string, string> = {}) {
  const options = ['--outDir', outDir, '--emptyOutDir', '--logLevel', 'warn', '--bypass-lock']
  // The test runner's own mode would build React's slow, talkative half.
  const env = { ...process.env, NODE_ENV: 'production', ...settings }
  execFileSync(path.join(root, 'node_modules/.bin/vite'), ['build', ...options], { cwd: root, stdio: 'inherit', env })
}
