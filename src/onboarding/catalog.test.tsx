import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { apiFetch } from '@/core/api/apiFetch'
import { fetchOnboardingCatalog, onboardingCatalogQuery } from './catalog'

vi.mock('@/core/api/apiFetch')

test('a device that has seen the school system knows it before the server answers', async () => {
  const knownAtStart = () => new QueryObserver(new QueryClient(), onboardingCatalogQuery).getCurrentResult().data
  expect(knownAtStart()).toBeUndefined()

  const grade = { id: 107, number: 7, display_name: 'هفتم', grade_level_id: 2, requires_major: false }
  const catalog = { school: { grades: [grade], branches: [] }, konkur: { grades: [], branches: [] } }
  vi.mocked(apiFetch).mockResolvedValueOnce(catalog)
  await fetchOnboardingCatalog()
  expect(knownAtStart()).toEqual(catalog)
})
