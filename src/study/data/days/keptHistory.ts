import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { type StudyBootstrap, studyDaySchema } from '../records/replies'

// The device knows only its own rounds. Without the server's last history, a start with no network would tell a student
// who also studies elsewhere that the streak is gone.

const storedKey = 'study.history'
const storedSchema = z.object({ days: z.array(studyDaySchema), everFocused: z.boolean() })

export const keepHistory = ({ days, ever_focused }: StudyBootstrap) =>
  writeStored(storedKey, { days, everFocused: ever_focused })

export const readKeptHistory = () => readStored(storedKey, storedSchema)
