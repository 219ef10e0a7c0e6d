// Types, lint, unit tests, the build with its size limit and the browser tests, in one go. The last line adds up what
// the runners counted.
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs'
import path from 'node:path'
import { bin, ensureChromium, installPackages, root } from './prepare.mjs'

installPackages()
const CHROMIUM = ensureChromium()
// The browser tests open the build whose size was checked.
const E2E_DIST = 'build/size'
const reports = path.join(root, 'build/reports')
rmSync(reports, { recursive: true, force: true })
mkdirSync(reports, { recursive: true })

const failedSteps = []
function step(name, command, args) {
  console.log(`\n── ${name}`)
  const { status } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, CHROMIUM, E2E_DIST },
  })
  if (status !== 0) failedSteps.push(name)
}

const counted = { passed: 0, failed: 0 }
const retried = []
function tests(name, projects) {
  const file = path.join(reports, `${name.replaceAll(' ', '-')}.json`)
  step(name, bin('vitest'), [
    'run',
    ...projects.flatMap(project => ['--project', project]),
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${file}`,
  ])
  if (!existsSync(file)) return
  const report = JSON.parse(readFileSync(file, 'utf8'))
  counted.passed += report.numPassedTests
  counted.failed += report.numFailedTests
  // A test that passed on its second try keeps the message of its first.
  for (const { name: testFile, assertionResults } of report.testResults) {
    for (const { status, failureMessages, fullName } of assertionResults) {
      if (status !== 'passed' || !failureMessages?.length) continue
      const reason = failureMessages[0].split('\n').slice(0, 3).join(' ')
      retried.push(`${path.relative(root, testFile)}: ${fullName}\n    ${reason}`)
    }
  }
}

step('types', bin('tsc'), ['--noEmit'])
step('lint', bin('biome'), ['check', '--error-on-warnings'])
tests('unit tests', ['rules', 'server', 'page'])
step('build and size', process.execPath, ['scripts/size.mjs'])
tests('browser tests', ['browser'])

if (retried.length) console.log(`\nPassed only on a second try, after a time-out:\n  ${retried.join('\n  ')}`)
if (failedSteps.length) console.log(`\nFailed: ${failedSteps.join(', ')}`)
console.log(`\n${counted.passed} passed, ${counted.failed} failed`)
process.exit(failedSteps.length ? 1 : 0)
