import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import path from 'node:path'
import { dist } from './dist'

const root = path.resolve(import.meta.dirname, '../..')

/** One test-mode build for all browser tests: the shipped code, with the development pages. */
export default function buildForTests() {
  if (process.env.E2E_DIST && existsSync(path.join(dist, 'index.html'))) return
  const options = ['--mode', 'test', '--outDir', dist, '--emptyOutDir', '--logLevel', 'warn']
  // The test runner's own mode would build React's slow, talkative half.
  const env = { ...process.env, NODE_ENV: 'production' }
  execFileSync(path.join(root, 'node_modules/.bin/vite'), ['build', ...options], { cwd: root, stdio: 'inherit', env })
}
