import { queryOptions, useQuery } from '@tanstack/react-query'
import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { readStored, writeStored } from '@/core/storage/localStore'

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

/** If the server can't be reached, the last answer is returned: without it, no screen can name a grade or a major. */
export async function fetchOnboardingCatalog(): Promise<OnboardingCatalog> {
  try {
    const catalog = catalogSchema.parse(await apiFetch('/api/v1/catalog/onboarding', { auth: 'public' }))
    writeStored(storedKey, catalog)
    return catalog
  } catch (error) {
    const stored = readStored(storedKey, catalogSchema)
    if (!stored) throw error
    return stored
  }
}

export const onboardingCatalogQuery = queryOptions({
  queryKey: ['auth', 'onboarding-catalog'],
  queryFn: fetchOnboardingCatalog,
  staleTime: 600_000,
  retry: 1,
  ...failsAtOnce,
})

export const useOnboardingCatalog = () => useQuery(onboardingCatalogQuery)
