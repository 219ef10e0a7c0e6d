import { afterAll, expect, test, vi } from 'vitest'

const failing = () => Promise.reject(new Error('"AppUpdate" plugin is not implemented'))
const installedBy =
  (installer: string, store: string | null = null) =>
  async () => ({ store, installer })

// These tests share their modules with those of other files.
afterAll(() => {
  vi.doUnmock('../settings')
  vi.doUnmock('./appUpdate')
  vi.unstubAllGlobals()
  vi.resetModules()
})

test.each([
  ['a browser', false, installedBy('com.farsitel.bazaar', 'bazaar'), 'myket', null, 'web'],
  ['a store, whatever the build says', true, installedBy('com.farsitel.bazaar', 'bazaar'), 'myket', 'bazaar', 'bazaar'],
  ['a build made for a store', true, installedBy('com.files'), 'myket', null, 'myket'],
  ["a store's package that the shell does not name", true, installedBy('ir.mservices.market'), 'else', null, 'myket'],
  ['a file manager', true, installedBy('com.files'), '', null, 'direct'],
  ['a shell that cannot tell', true, failing, '', null, 'direct'],
])('the channel of %s', async (_, native, getInstallSource, channel, store, expected) => {
  vi.resetModules()
  vi.stubGlobal('androidBridge', native ? {} : undefined)
  vi.doMock('../settings', () => ({ settings: { channel } }))
  vi.doMock('./appUpdate', () => ({ AppUpdate: { getInstallSource } }))
  const platform = await import('./platform')
  expect(await platform.getInstallStore()).toBe(store)
  expect(await platform.getDistributionChannel()).toBe(expected)
})
