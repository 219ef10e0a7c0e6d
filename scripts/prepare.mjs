// Plain Node, since it runs before anything is installed.
import { execFileSync, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'

export const root = path.resolve(import.meta.dirname, '..')

/** Installs the packages of package-lock.json unless just these are in place. */
export function installPackages() {
  const mark = path.join(root, 'node_modules/.installed')
  const lock = createHash('sha256')
    .update(readFileSync(path.join(root, 'package-lock.json')))
    .digest('hex')
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return
  console.log('Installing packages…')
  run('npm', ['ci', '--no-fund', '--no-audit'])
  writeFileSync(mark, lock)
}

// The headless shell draws no window around the page, which spares the tests a third of their work.
const browserNames = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
]

/** The browser for the tests: CHROMIUM names it, else it is looked for on PATH. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of browserNames) {
    for (const dir of (process.env.PATH ?? '').split(path.delimiter)) {
      if (dir && existsSync(path.join(dir, name))) return path.join(dir, name)
    }
  }
  return null
}

/**
 * Finds Chromium, or installs it: with the system's package manager if this user may do that, and otherwise as a copy
 * that only the browser tests use.
 */
export function ensureChromium() {
  const found = findChromium()
  if (found) return found
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Installing Chromium…')
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit', env })
    const install = name =>
      spawnSync('apt-get', ['install', '-y', '-qq', name], { stdio: ['ignore', 'ignore', 'inherit'], env })
    // Not every system has a package of the shell alone.
    if (install('chromium-headless-shell').status !== 0) install('chromium')
  }
  return findChromium() ?? installOwnChromium()
}

function installOwnChromium() {
  const printPath = "console.log(require('playwright-core').chromium.executablePath())"
  const own = String(execFileSync(process.execPath, ['-e', printPath], { cwd: root })).trim()
  if (!existsSync(own)) run(bin('playwright-core'), ['install', 'chromium'])
  return own
}

/** Runs a command in the project's folder and ends this process with its code if it fails. */
export function run(command, args, env = {}) {
  const result = spawnSync(command, args, { cwd: root, stdio: 'inherit', env: { ...process.env, ...env } })
  if (result.error) throw result.error
  if (result.status !== 0) process.exit(result.status ?? 1)
}

export const bin = name => path.join(root, 'node_modules/.bin', name)
