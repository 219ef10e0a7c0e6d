import { act, render, screen } from '@testing-library/react'
import { afterEach, test } from 'vitest'
import { thisPage } from '@/core/lock/pageLock'
import { SyncNote } from './SyncNote'

afterEach(() => void Reflect.deleteProperty(navigator, 'locks'))

test.each([
  ['another window', 'other', /تب‌های دیگر ولمور را ببند/],
  ['the device alone', thisPage, /ذخیره‌سازی دستگاه کند شده/],
])('a storage that keeps the student waiting is put down to %s', async (_, page, text) => {
  const query = async () => ({ held: [{ name: `velmor.page.${page}` }] })
  Object.defineProperty(navigator, 'locks', { value: { query }, configurable: true })
  render(<SyncNote storageAvailable storageBusy storageFull={false} syncStalled={false} pendingCount={0} />)
  await act(async () => {})
  screen.getByText(text)
})
