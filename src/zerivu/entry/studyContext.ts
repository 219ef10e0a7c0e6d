import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'

const teacherSchema = z.object({
  id: z.string(),
  label: z.string(),
  hint: z.string().default(''),
  sample: z.string().default(''),
})

const studyContextSchema = z.object({
  book_id: z.number().nullable().default(null),
  tone: z.string().default('konkur_coach'),
  teachers: z.array(teacherSchema).default([]),
})
/** The book that the tutor answers from and the chosen teacher. All of the student's devices share them. */
export type StudyContext = z.infer<typeof studyContextSchema>

/** The tutor can't do much until it has the answer, so a lost call must be made again soon. */
const callContext = (change?: Change) =>
  apiFetch('/api/v1/me/study-context', { ...(change && { method: 'PATCH', body: change }), timeoutMs: 15_000 })
/** After a failure. */
const retryMs = 20_000

const studyContextQuery = queryOptions({
  queryKey: ['study', 'context'],
  queryFn: async () => studyContextSchema.parse(await callContext()),
  staleTime: 60_000,
  // Without the context the tutor neither answers from a book nor takes a question from another screen.
  refetchInterval: ({ state }) => (state.status === 'error' ? retryMs : false),
})

export const useStudyContext = () => useQuery(studyContextQuery)

type Change = Pick<StudyContext, 'book_id'> | Pick<StudyContext, 'tone'>

/** Updates the context optimistically, and rolls the change back if the request fails. */
export function useUpdateStudyContext() {
  const cache = useQueryClient()
  const { queryKey } = studyContextQuery
  return useMutation({
    mutationFn: async (change: Change) => studyContextSchema.parse(await callContext(change)),
    networkMode: 'always',
    async onMutate(change) {
      await cache.cancelQueries({ queryKey })
      const before = cache.getQueryData(queryKey)
      cache.setQueryData(queryKey, before && { ...before, ...change })
      return before
    },
    onSuccess: context => cache.setQueryData(queryKey, context),
    onError(_error, _change, before) {
      if (before) cache.setQueryData(queryKey, before)
      // The change cancelled the first fetch, and without the context the tutor can't do anything.
      else cache.invalidateQueries({ queryKey })
    },
  })
}
