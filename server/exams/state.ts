export interface FollowedProgram {
  program_id: string
  picks: Record<string, string[]>
  target_percent: number | null
}

declare module '../core/state' {
  interface ServerState {
    /** The day from which the sittings of the sample programmes are counted. */
    exams: { first_day: string }
  }
  interface Account {
    exams: {
      followed: FollowedProgram[]
      /** The ids of the sections that the student marked as read. */
      marks: string[]
    }
  }
}
