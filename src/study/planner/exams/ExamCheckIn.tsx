import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import type { MyExam } from '@/exams/data/examRecords'
import { examsToPrepare } from '@/exams/followedExams'
import { takingRow } from '@/ui/activity/strayTaps'
import { useKeptRows } from '@/ui/activity/useKeptRows'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore } from '../../data/store/studyStore'
import { CardHead } from '../CardHead'
import { CounselPrice } from '../CounselPrice'
import { setTaskDone } from '../data/taskEdits'
import { useSteady } from '../day/useSteady'
import { usePlanner } from '../plannerContext'
import { answerExamCheckin, readExamAnswers } from '../plannerMemory'
import { catchUpRequest } from './examCounsel'
import { checkInTasks } from './examTasks'
import { useExamCoverage } from './useExamCoverage'
import { useFollowedExams } from './useFollowedExams'

const askedAtOnce = 4

/** Asks whether the exam tasks of the last days were read. It reads one day's answers when it is mounted. */
export function ExamCheckIn({ today, lateOpen }: { today: string; lateOpen: boolean }) {
  const { exam, examTags, counsel } = usePlanner()
  const toPrepare = examsToPrepare(useFollowedExams())
  const stored = useStudyStore(state => state.tasks)
  const countForExams = useExamCoverage()
  const [answers, setAnswers] = useState(() => readExamAnswers(today))

  const tasks = checkInTasks(stored, today)
  const toAsk = tasks.filter(task => !answers[task.id])
  const kept = useKeptRows(toAsk, ({ id }) => id)
  const settled = kept.filter(task => !toAsk.includes(task))
  // An answer brings the next task, and the last one the counsellor, but not a tick among the overdue ones below.
  const rowCount = useSteady(toAsk.length ? settled.length + askedAtOnce : 0, lateOpen, answers)
  const rows = kept.slice(0, rowCount)
  const unread = tasks.filter(task => answers[task.id] === 'no')
  // On the day of one exam the student may still be behind with another.
  const isUnread = ({ program }: MyExam) => unread.some(task => examTags.mainTagOf(task)?.programId === program.id)
  const next = toPrepare.find(({ program }) => program.id === exam?.program.id) ?? toPrepare.find(isUnread)
  const needsReplan = Object.keys(answers).length > 0 && (unread.length > 0 || next?.pace === 'behind')
  // A task that she has just said yes to is still being ticked.
  const isBehind = needsReplan && tasks.some(task => answers[task.id] !== 'yes')
  const replan = useSteady(isBehind, lateOpen, answers) && !rowCount && next && counsel
  if (!exam || !(rows.length || replan)) return null

  async function answer(task: StudyTask, given: 'yes' | 'no') {
    const keep = () => setAnswers(answerExamCheckin(today, answers, task.id, given))
    // With the last answer all rows leave, and what comes in their place costs something or starts a round.
    if (toAsk.length > 1) keep()
    else takingRow(keep, 'final')()
    if (given === 'no') return
    await setTaskDone(task, true)
    countForExams(task)
  }

  return (
    <Card className="flex flex-col gap-2.5 inset-ring inset-ring-ember/30">
      <CardHead
        icon={<Icon name="check" size={18} strokeWidth={2.6} />}
        tone="ember"
        title={replan ? 'برنامهٔ روزهای مونده' : 'اینا رو خوندی؟'}
        line={
          replan
            ? `${toPersianDigits(unread.length)} کار مونده؛ بقیهٔ روزها رو از نو بچینیم.`
            : 'کارهای آزمونت از روزهای قبل؛ هرکدوم رو خوندی تیک بزن.'
        }
      />
      {rows.map(task => (
        <div
          key={task.id}
          data-final
          inert={!toAsk.includes(task)}
          className="flex items-center gap-1.5 rounded-vm-md bg-ink/4 p-1.5 ps-3 transition-opacity duration-300 inert:opacity-55"
        >
          <span className="line-clamp-2 min-w-0 flex-1 font-bold text-[12.5px] text-ink">{task.title}</span>
          <Button size="sm" variant="ghost" aria-label={`${task.title}: نخوندم`} onClick={() => answer(task, 'no')}>
            نه
          </Button>
          <Button
            size="sm"
            variant="tonal"
            aria-label={`${task.title}: خوندم`}
            icon={<Icon name="check" size={14} strokeWidth={2.8} />}
            onClick={() => answer(task, 'yes')}
          >
            خوندم
          </Button>
        </div>
      ))}
      {replan && (
        <Button
          variant="ember"
          block
          // Once all is read, it only holds its place above the overdue tasks.
          disabled={!isBehind}
          className="text-[13.5px]"
          aria-label={`مشاور برنامه رو از نو بچینه، ${counsel.price}`}
          icon={<SparkIcon size={18} />}
          trailing={<CounselPrice price={counsel.price} />}
          onClick={() => {
            trackEvent('exam_checkin_counsel')
            counsel.ask(catchUpRequest(next, unread))
          }}
        >
          مشاور برنامه رو از نو بچینه
        </Button>
      )}
    </Card>
  )
}
