import { type QuizAnswer, type QuizQuestion, quizAnswerSchema, quizQuestionSchema, quizSchema } from './quizRecords'

// Small quizzes for tests. What isn't given is as the server leaves it out.

export const testQuestion = (id: string, more: object = {}): QuizQuestion =>
  quizQuestionSchema.parse({ id, type: 'mcq', prompt: `سؤال ${id}`, payload: { options: ['الف', 'ب'] }, ...more })

export const testAnswer = (more: Partial<QuizAnswer> = {}): QuizAnswer =>
  quizAnswerSchema.parse({ correct: true, score: 1, response: { index: 0 }, correctAnswer: { index: 0 }, ...more })

export const testQuiz = (questions: QuizQuestion[], more: object = {}) =>
  quizSchema.parse({ id: 'quiz', status: 'open', questions, ...more })
