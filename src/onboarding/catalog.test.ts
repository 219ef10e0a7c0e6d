import { expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { fetchOnboardingCatalog } from './catalog'

vi.mock('@/core/api/apiFetch')

test('a device that has seen the school system knows it without a network, and a new one says that it does not', async () => {
  const offline = new Error('offline')
  vi.mocked(apiFetch).mockRejectedValueOnce(offline)
  await expect(fetchOnboardingCatalog()).rejects.toBe(offline)

  const grade = { id: 107, number: 7, display_name: 'هفتم', grade_level_id: 2, requires_major: false }
  const catalog = { school: { grades: [grade], branches: [] }, konkur: { grades: [], branches: [] } }
  vi.mocked(apiFetch).mockResolvedValueOnce(catalog).mockRejectedValueOnce(offline)
  await fetchOnboardingCatalog()
  expect(await fetchOnboardingCatalog()).toEqual(catalog)
})
