/*
 * Keeps strings in memory under their full prefixed keys. Listing and clearing select keys by how
 * they start, so an empty prefix selects them all.
 */
import type { ShellPlugin } from '../plugin'

interface Item {
  prefixedKey: string
  data: string
}

export default (): ShellPlugin => {
  const items = new Map<string, string>()
  const keys = (prefix: string) => [...items.keys()].filter(key => key.startsWith(prefix))
  return {
    name: 'SecureStorage',
    methods: {
      internalGetItem: ({ prefixedKey }: Item) => ({ data: items.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }: Item) => void items.set(prefixedKey, data),
      // `Map.delete` tells whether the key was there, so removing a missing key reports `success:
      // false`.
      internalRemoveItem: ({ prefixedKey }: Item) => ({ success: items.delete(prefixedKey) }),
      internalClearItemsWithPrefix: ({ prefix }: { prefix: string }) => {
        for (const key of keys(prefix)) items.delete(key)
      },
      internalGetPrefixedKeys: ({ prefix }: { prefix: string }) => ({ keys: keys(prefix) }),
    },
  }
}
