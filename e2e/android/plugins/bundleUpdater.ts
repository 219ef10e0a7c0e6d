import { createHash, randomUUID } from 'node:crypto'
import { ShellError, type ShellPlugin } from '../plugin'

interface Bundle {
  id: string
  version: string
  status: 'success' | 'pending'
  checksum: string
  downloaded: string
}

interface Download extends Bundle {
  url: string
  manifest?: { file_hash: string; download_url: string }[]
}

/** Like Android's updater, it gives the same message for every file that it can't take. */
async function fetchChecked(url: string, hash: string) {
  const answer = await fetch(url.replace('app.localhost', '127.0.0.1')).catch(() => null)
  const content = answer?.ok ? Buffer.from(await answer.arrayBuffer()) : null
  if (!content || createHash('sha256').update(content).digest('hex') !== hash) {
    throw new ShellError(`Failed to download from: ${url}`)
  }
}

/**
 * Downloads, checks and keeps bundles as the phone's updater does. A switch only changes which bundle it says is running:
 * the test reloads the page, and makes a broken bundle's page fail.
 */
export default (): ShellPlugin => {
  const shipped: Bundle = { id: 'builtin', version: 'builtin', status: 'success', checksum: '', downloaded: '' }
  let running = shipped
  const stored = new Map<string, Bundle>()
  return {
    name: 'CapacitorUpdater',
    methods: {
      current: () => ({ bundle: running, native: '2.0.5' }),
      getDeviceId: () => ({ deviceId: 'phone' }),
      getLatest: () => ({ version: '' }),
      getMissingBundleFiles: ({ manifest }: { manifest: unknown[] }) => ({ missing: manifest }),
      download: async ({ version, checksum, url, manifest }: Download) => {
        if (manifest) await Promise.all(manifest.map(file => fetchChecked(file.download_url, file.file_hash)))
        else await fetchChecked(url, checksum)
        const bundle: Bundle = { id: randomUUID(), version, checksum, status: 'pending', downloaded: '' }
        stored.set(bundle.id, bundle)
        return bundle
      },
      list: () => ({ bundles: [...stored.values()] }),
      set: ({ id }: { id: string }) => {
        const bundle = stored.get(id)
        if (!bundle) throw new ShellError('There is no such bundle')
        running = bundle
      },
      reset: () => {
        running = shipped
      },
      delete: ({ id }: { id: string }) => void stored.delete(id),
      notifyAppReady: () => {
        running.status = 'success'
        return { bundle: running }
      },
    },
  }
}
