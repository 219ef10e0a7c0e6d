import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { type CustomExam, examProgramSchema, type MyExam, toMyExamList } from './examRecords'

const base = '/api/v1/exams'

/** Every call that changes the student's exams is answered with the whole list. */
const callForList = async (method: string, path: string, body?: unknown) =>
  toMyExamList(await apiFetch(`${base}/${path}`, { method, body }))

export const fetchMyExams = () => callForList('GET', 'mine')

export async function fetchExamPrograms() {
  return z.object({ programs: z.array(examProgramSchema) }).parse(await apiFetch(`${base}/programs`)).programs
}

type FollowedProgram = { program_id: string } & Partial<Pick<MyExam, 'picks' | 'target_percent'>>

export const saveMyExam = (choice: FollowedProgram) => callForList('PUT', 'mine', { ...choice, keep_others: true })

export const removeMyExam = (programId: string) => callForList('DELETE', `mine/${encodeURIComponent(programId)}`)

/** Marks a whole section as read. */
export const markExamSection = (mark: { section_id: string }) => callForList('POST', 'marks', mark)

export const saveCustomExam = ({ id, ...exam }: CustomExam) =>
  id ? callForList('PUT', `custom/${encodeURIComponent(id)}`, exam) : callForList('POST', 'custom', exam)

export const deleteCustomExam = (id: string) => callForList('DELETE', `custom/${encodeURIComponent(id)}`)
