import { spawnSync } from 'node:child_process'
import { cpSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import data, { type BrowserName, type Identifier } from '@mdn/browser-compat-data'
import { expect, test } from 'vitest'
import config from '../vite.config'

// Students have old phones, and one call that a browser doesn't know takes a whole screen down. So the app is compiled
// once more, against only what all of the oldest browsers have. The language itself is held by `lib` in tsconfig.json.

/** What the app uses only where the browser has it. Whoever adds a name here has written what happens without it. */
const optional = [
  'ClipboardItem',
  'cancelIdleCallback',
  'checkVisibility',
  'databases',
  'estimate',
  'navigation',
  'notification',
  'readText',
  'registerProperty',
  'requestIdleCallback',
  'share',
  'startViewTransition',
  'tag',
  'vibrate',
  'write',
]

const browsers: Record<string, BrowserName> = { chrome: 'chrome', safari: 'safari_ios', firefox: 'firefox' }
const oldest = [config.build!.target!].flat().map(target => {
  const [, name, version] = /^([a-z]+)(.+)$/.exec(String(target))!
  return { browser: browsers[name!]!, version: Number(version) }
})

const isTooNew = (entry?: Identifier) =>
  oldest.some(({ browser, version }) => {
    const support = entry?.__compat?.support[browser]
    const hasIt = ({ version_added, flags }: { version_added: unknown; flags?: unknown }) =>
      !flags && Number.parseFloat(String(version_added).replace('≤', '')) <= version
    return support && ![support].flat().some(hasIt)
  })

/** What two of the browser's classes share is documented at the first of them, and the app uses the other one. */
const twins: Record<string, string> = {
  Request: 'Response',
  ReadableStreamBYOBReader: 'ReadableStreamDefaultReader',
}

/** Renames what is too new in the compiler's description of browsers, so that the app can't find it. */
const keepOld = (library: string) =>
  library
    .replace(/^(declare var )(\w+)(?=: \{)/gm, (whole, start, name) =>
      isTooNew(data.api[name]) ? `${start}new_${name}` : whole,
    )
    // The comment before a member links its documentation, whose address is also its place in the data.
    .replace(
      /(\/API\/(\w+)\/(\w+)\)\s*\*\/\s*(?:(?:declare|var|function|readonly|get|set) )*)(?=\w)/g,
      (whole, start, owner, member) => (isTooNew(data.api[twins[owner] ?? owner]?.[member]) ? `${start}new_` : whole),
    )

test('the app calls nothing that the oldest browsers lack', () => {
  const root = path.resolve(import.meta.dirname, '..')
  const compiler = path.join(root, 'build/oldestBrowsers')
  const platform = `typescript-${process.platform}-${process.arch}`
  cpSync(path.join(root, 'node_modules/@typescript', platform, 'lib'), compiler, { recursive: true })
  for (const name of ['lib.dom.d.ts', 'lib.webworker.d.ts']) {
    const file = path.join(compiler, name)
    writeFileSync(file, keepOld(readFileSync(file, 'utf8')))
  }
  // Only what the browser loads is compiled. Tests and build scripts bring Node's types, which have more.
  const project = {
    extends: '../../tsconfig.json',
    compilerOptions: { types: ['vite/client'] },
    files: ['app/main.tsx', 'core/worker/serviceWorker.ts', 'reader/kit/engine/engine.worker.ts'].map(
      file => `../../src/${file}`,
    ),
    include: ['../../src/**/*.d.ts', '../../src/reader/html/agent'],
    exclude: ['../../src/**/*.test.*'],
  }
  writeFileSync(path.join(compiler, 'tsconfig.json'), JSON.stringify(project))
  const options = ['--project', compiler, '--pretty', 'false']
  const { stdout } = spawnSync(path.join(compiler, 'tsc'), options, { cwd: root, encoding: 'utf8' })
  const missing = new Map(
    stdout.split('\n').flatMap(line => {
      const [, place, name] = /^(src\/\S+): error .*?'(\w+)' (?:does not exist|only refers to a type)/.exec(line) ?? []
      return name ? [[name, place]] : []
    }),
  )
  expect([...missing].filter(([name]) => !optional.includes(name!))).toEqual([])
  expect(optional.filter(name => !missing.has(name))).toEqual([])
}, 60_000)
