import { expect, test } from 'vitest'
import { installShell } from './android/shell'
import { openWorld } from './support/world'

const world = await openWorld()

test('minutes on the pinned phone count towards the round, until the student leaves the app', async () => {
  const context = await world.newContext()
  await context.clock.install()
  const shell = await installShell(context)
  const page = await context.newPage()
  await page.goto('/dev/timerSheets')
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click()

  await press('شروع')
  await press('قفل تمرکز، دو برابر آفرین')
  await press('قفل کن')
  await page.getByText('قفل شد؛ آفرینت دو برابر می‌شه').waitFor()
  await page.clock.runFor('05:00')
  const chip = page.getByRole('button', { name: 'قفله؛ جزئیات و برداشتن' })
  await expect.poll(() => chip.textContent()).toBe('قفله۲۰٪')

  await shell.send(page, 'FocusLock', 'change', { state: 'pinned', foreground: false, pinningSetting: 1 })
  await page.getByText('قفل باز شد').waitFor()
  expect(shell.calls.filter(call => call.plugin === 'FocusLock').map(call => call.method)).toContain('stop')
  await page.getByRole('button', { name: 'قفل تمرکز، دو برابر آفرین' }).first().waitFor()
})
