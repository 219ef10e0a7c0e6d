import { z } from 'zod'
import { ApiError } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import { type CustomExam, customExamSchema, examProgramSchema, type MyExam, toMyExamList } from './examRecords'

const base = '/api/v1/exams'
/** The wizard and the editor are locked, or show placeholders, until they are answered. */
const promptly = { timeoutMs: 20_000 }

/** Every call that changes the student's exams is answered with the whole list. */
const callForList = async (method: string, path: string, body?: unknown) =>
  toMyExamList(await apiFetch(`${base}/${path}`, { method, body, ...promptly }))

export const fetchMyExams = () => callForList('GET', 'mine')

export async function fetchExamPrograms() {
  return z.object({ programs: z.array(examProgramSchema) }).parse(await apiFetch(`${base}/programs`, promptly)).programs
}

type FollowedProgram = { program_id: string } & Partial<Pick<MyExam, 'picks' | 'target_percent'>>

export const saveMyExam = (choice: FollowedProgram) => callForList('PUT', 'mine', { ...choice, keep_others: true })

/** An exam that is gone already counts as removed. It may have been removed on another device, or by an earlier try. */
const callForRemoval = (path: string) =>
  callForList('DELETE', path).catch(error => {
    if (error instanceof ApiError && error.status === 404) return fetchMyExams()
    throw error
  })

export const removeMyExam = (programId: string) => callForRemoval(`mine/${encodeURIComponent(programId)}`)

/** Marks a whole section as read. */
export const markExamSection = (mark: { section_id: string }) => callForList('POST', 'marks', mark)

/** Fetches an own exam as the editor needs it. `id` is the id of its programme. */
export const fetchCustomExam = async (id: string) =>
  customExamSchema.parse(await apiFetch(`${base}/custom/${encodeURIComponent(id)}`, promptly))

export const saveCustomExam = ({ id, ...exam }: CustomExam) =>
  id ? callForList('PUT', `custom/${encodeURIComponent(id)}`, exam) : callForList('POST', 'custom', exam)

export const deleteCustomExam = (id: string) => callForRemoval(`custom/${encodeURIComponent(id)}`)
