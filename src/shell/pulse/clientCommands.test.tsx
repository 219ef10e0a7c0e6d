import { beforeEach, expect, test, vi } from 'vitest'

const apiFetch = vi.hoisted(() => vi.fn())
const reloadApp = vi.hoisted(() => vi.fn())
const wipeLocalData = vi.hoisted(() => vi.fn())
vi.mock('@/core/api/apiFetch', () => ({ apiFetch }))
vi.mock('@/core/owner/reloadApp', () => ({ reloadApp }))
vi.mock('@/core/owner/wipe', async importOriginal => ({ ...(await importOriginal<object>()), wipeLocalData }))

const { runClientCommands } = await import('./clientCommands')

const reported = () => apiFetch.mock.calls.flatMap(([, call]) => call?.body.command_id ?? [])

function serve(commands: unknown, report = async () => null as unknown) {
  apiFetch.mockReset().mockImplementation(async (path: string) => (path.endsWith('commands') ? commands : report()))
}

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
})

test('runs each new command once, and loads the page anew after the last', async () => {
  const commands = [
    { id: 'a', kind: 'wipe', scopes: ['study', 'unheard-of'] },
    { id: 'b', kind: 'report' },
    { id: 'c', kind: 'wipe' },
  ]
  serve(commands, () => Promise.reject(new Error('offline')))
  await Promise.all([runClientCommands(), runClientCommands()])
  expect(wipeLocalData.mock.calls).toEqual([[['study']], [[]]])
  expect(reported()).toEqual(['a', 'b', 'c'])
  expect(reloadApp).toHaveBeenCalledTimes(1)

  serve([...commands, { id: 'd', kind: 'report' }])
  await runClientCommands()
  expect(reported()).toEqual(['d'])
  expect(reloadApp).toHaveBeenCalledTimes(1)
})

test('while the browser refuses localStorage, no command of long ago is run again', async () => {
  serve([{ id: 'a', kind: 'wipe' }])
  vi.stubGlobal('localStorage', null)
  await runClientCommands()
  vi.unstubAllGlobals()
  expect(wipeLocalData).not.toHaveBeenCalled()
})

test('a wipe that fails is tried again', async () => {
  wipeLocalData.mockRejectedValueOnce(new Error('busy'))
  serve([{ id: 'a', kind: 'wipe' }])
  await runClientCommands()
  expect([reported(), reloadApp.mock.calls.length]).toEqual([[], 0])
  await runClientCommands()
  expect([reported(), reloadApp.mock.calls.length]).toEqual([['a'], 1])
})

test('a wiped page is loaded anew although the next wipe fails', async () => {
  wipeLocalData.mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('busy'))
  serve([
    { id: 'a', kind: 'wipe' },
    { id: 'b', kind: 'wipe' },
  ])
  await runClientCommands()
  expect([reported(), reloadApp.mock.calls.length]).toEqual([['a'], 1])
})
