import type { StudyContext } from '@/zerivu/entry/studyContext'
import type { AnswerScript } from './answerScripts'
import type { TutorAnswer } from './answers/tutorAnswer'
import type { AskedContext } from './chatRequest'

declare module '../core/state' {
  interface ServerState {
    /** The scripts for the next answers, set by control calls. */
    zerivu: { scripts: AnswerScript[] }
  }
  interface Account {
    zerivu: Pick<StudyContext, 'book_id' | 'tone'> & {
      /** The latest answers, oldest first. */
      answers: KeptAnswer[]
    }
  }
}

/** An answer as it was given, so that a question whose answer was lost on the way needs no second charge. */
export interface KeptAnswer {
  requestId: string
  messageId: string
  charged: number
  answer: TutorAnswer
  /** The page that was open when it was asked for. */
  from?: Pick<AskedContext, 'page' | 'resourceId'>
  vote: 'up' | 'down' | null
}
