import { queryOptions, useQuery } from '@tanstack/react-query'
import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { saveToStorage, seedFromStorage } from '@/economy/seededQuery'

// The school system: what a student can choose.

const majorSchema = z.object({ id: z.int(), name: z.string(), display_name: z.string() })
export type OnboardingMajor = z.infer<typeof majorSchema>

const groupSchema = majorSchema.extend({ majors: z.array(majorSchema) })

const fieldSchema = majorSchema.extend({ groups: z.array(groupSchema) })
export type OnboardingField = z.infer<typeof fieldSchema>

/** It offers its majors either directly or through the groups of its fields. */
const branchSchema = majorSchema.extend({ majors: z.array(majorSchema), fields: z.array(fieldSchema) })
export type OnboardingBranch = z.infer<typeof branchSchema>

const gradeSchema = z.object({
  id: z.int(),
  number: z.int(),
  display_name: z.string(),
  grade_level_id: z.int(),
  requires_major: z.boolean(),
})
export type OnboardingGrade = z.infer<typeof gradeSchema>

const stageSchema = z.object({ grades: z.array(gradeSchema), branches: z.array(branchSchema) })
const catalogSchema = z.object({ school: stageSchema, konkur: stageSchema })
export type OnboardingCatalog = z.infer<typeof catalogSchema>

const storedKey = 'velmor.school-catalog:v1'

export async function fetchOnboardingCatalog(): Promise<OnboardingCatalog> {
  // A new student sees nothing but a ring until it has come or failed.
  const answer = await apiFetch('/api/v1/catalog/onboarding', { auth: 'public', timeoutMs: 20_000 })
  const catalog = catalogSchema.parse(answer)
  saveToStorage(storedKey, catalog)
  return catalog
}

/** Starts with the device's copy, because without the catalogue no screen can name a grade or a major. */
export const onboardingCatalogQuery = queryOptions({
  queryKey: ['auth', 'onboarding-catalog'],
  queryFn: fetchOnboardingCatalog,
  staleTime: 600_000,
  ...failsAtOnce,
  ...seedFromStorage(storedKey, catalogSchema),
})

export const useOnboardingCatalog = () => useQuery(onboardingCatalogQuery)
