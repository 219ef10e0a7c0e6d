import { z } from 'zod'
import { settings } from '@/core/settings'
import { readStored, writeStored } from '@/core/storage/localStore'
import type { NoticeItem } from '@/notices/reminders'
import type { ExamSitting, MyExam } from '../data/examRecords'

// After a sitting the student gets a report card, which the tutor can analyse. The app asks for it once per sitting: by
// a notice on the afternoon of its last day, and for a few days in the planner.

const answersKey = 'velmor.exam.report.v1'
const keptAnswers = 20
const promptDays = 3

const readAnswerEntries = () => Object.entries(readStored(answersKey, z.record(z.string(), z.unknown())) ?? {})

/** Returns the ids of the sittings whose report the student has already taken to the tutor. */
export const readExamReportAnswers = (): string[] => readAnswerEntries().map(([id]) => id)

/** Returns the new ids. `known` is included in case nothing could be stored. */
export function answerExamReport(known: readonly string[], sittingId: string): string[] {
  const earlier = [...new Set([...readExamReportAnswers(), ...known])].filter(id => id !== sittingId)
  const answered = [...earlier, sittingId].slice(-keptAnswers)
  writeStored(answersKey, Object.fromEntries(answered.map(id => [id, 'asked'])))
  return answered
}

export interface ExamReport {
  exam: MyExam
  sitting: ExamSitting
}

/**
 * Returns for each exam its latest sitting, if that was in the last few days and its report has not been answered. The
 * student has none of a sitting that was over before they chose the exam.
 */
export function waitingExamReports(exams: readonly MyExam[], answered: readonly string[]): ExamReport[] {
  return exams.flatMap(exam => {
    const isOwn = ({ day, day_end }: ExamSitting) => day !== null && (day_end ?? day) >= (exam.since ?? '')
    const recent = exam.sittings.filter(
      sitting =>
        isOwn(sitting) && sitting.days_left !== null && sitting.days_left <= 0 && sitting.days_left >= -promptDays,
    )
    const [sitting] = recent.sort((a, b) => b.days_left! - a.days_left!)
    return sitting && !answered.includes(sitting.id) ? [{ exam, sitting }] : []
  })
}

/** 15:00 in Tehran. */
const noticeTime = 'T11:30:00Z'

/** Returns at most one notice per exam: the next one that is still ahead of `now`. */
export function buildExamReportNotices(exams: readonly MyExam[], now: number): NoticeItem[] {
  return exams.flatMap(({ program, sittings }) => {
    const [next] = sittings
      .map(({ id, day, day_end }) => ({ id, at: Date.parse(`${day_end ?? day}${noticeTime}`) }))
      .filter(({ at }) => at > now)
      .sort((a, b) => a.at - b.at)
    if (!next) return []
    return {
      id: `exam-report:${next.id}`,
      at: next.at,
      title: 'آزمونت چطور بود؟ 📝',
      body: `${program.provider} تموم شد؛ کارنامه‌ت که اومد بیا با dazo تحلیلش کنیم.`,
      link: `${settings.webAddress}/#/study`,
    }
  })
}
