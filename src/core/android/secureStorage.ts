import { isNativePlatform } from './platform'

// The Android shell's encrypted storage. A browser has none: there, reads return null, removals do nothing and writes
// throw.

const loadPlugin = async () => (isNativePlatform() ? await import('@aparajita/capacitor-secure-storage') : null)

export async function readSecret(key: string): Promise<string | null> {
  const plugin = await loadPlugin().catch(() => null)
  return (await plugin?.SecureStorage.getItem(key)) ?? null
}

export async function writeSecret(key: string, value: string) {
  const plugin = await loadPlugin().catch(() => null)
  if (!plugin) throw new Error('Secure storage is unavailable')
  await plugin.SecureStorage.setItem(key, value)
}

export async function removeSecret(key: string) {
  const plugin = await loadPlugin().catch(() => null)
  await plugin?.SecureStorage.removeItem(key)
}
