import { expect, test } from 'vitest'
import { installShell } from './android/shell'
import { beginQuietly } from './support/beginQuietly'
import { openWorld } from './support/world'

const world = await openWorld()
const mobile = '09120000012'

test('minutes on the pinned phone count towards the round, until the student leaves the app', async () => {
  await beginQuietly(world.control, mobile)
  const context = await world.newContext({ permissions: ['notifications'] })
  await context.clock.install()
  const shell = await installShell(context)
  shell.answer('StudyTimer', 'checkPermissions', { notifications: 'granted' })
  await world.signInPhone(shell, mobile)
  await context.addInitScript(() => localStorage.setItem('velmor.focus-video:v1', '{"asked":true}'))
  const page = await context.newPage()
  await page.goto('/#/focus')
  await page.locator('.study-splash').waitFor({ state: 'detached', timeout: 30_000 })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()

  await press('شروع')
  await press('قفل تمرکز، دو برابر آفرین')
  await press('قفل کن')
  await page.getByText('قفل شد؛ آفرینت دو برابر می‌شه').waitFor()
  await page.clock.fastForward('04:56')
  await page.clock.runFor('00:04')
  const chip = page.getByRole('button', { name: 'قفله؛ جزئیات و برداشتن' })
  await expect.poll(() => chip.textContent()).toBe('قفله۲۰٪')

  await shell.send(page, 'FocusLock', 'change', { state: 'pinned', foreground: false, pinningSetting: 1 })
  await page.getByText('قفل باز شد').waitFor()
  expect(shell.calls.filter(call => call.plugin === 'FocusLock').map(call => call.method)).toContain('stop')
  await page.getByRole('button', { name: 'قفل تمرکز، دو برابر آفرین' }).waitFor()
})
