import { expect, test, vi } from 'vitest'

test('a link that starts the app is taken by the first page, not by those loaded after it', async () => {
  vi.stubGlobal('androidBridge', {})
  vi.doMock('./appUpdate', () => ({ AppUpdate: {} }))
  const url = 'https://app.velmor.example/profile/security'
  vi.doMock('@capacitor/app', () => ({ App: { getLaunchUrl: async () => ({ url }) } }))
  const loadPage = async () => {
    vi.resetModules()
    return (await import('./appLifecycle')).takeLaunchLink()
  }
  expect([await loadPage(), await loadPage()]).toEqual([url, null])
})
