import type { CustomExam, CustomExamSection, CustomExamSitting } from '@/exams/data/examRecords'

export interface FollowedProgram {
  program_id: string
  picks: Record<string, string[]>
  target_percent: number | null
  /** The day on which the student began to follow it. Without one, that was long ago. */
  since?: string
}

type WithId<Row> = Row & { id: string }
export type StoredSection = WithId<CustomExamSection>
type StoredSitting = WithId<Omit<CustomExamSitting, 'sections'>> & { sections: StoredSection[] }
export type StoredExam = WithId<Omit<CustomExam, 'sittings'>> & { sittings: StoredSitting[]; since?: string }

declare module '../core/state' {
  interface ServerState {
    /** The day from which the sittings of the sample programmes are counted. Null until somebody asks for them. */
    exams: { first_day: string | null }
  }
  interface Account {
    exams: {
      followed: FollowedProgram[]
      /** The exams that the student entered. */
      own: StoredExam[]
      /** The ids of the sections that the student marked as read. */
      marks: string[]
    }
  }
}
