import { homeCards } from '../homeCards'
import { NextTaskRow } from './NextTaskRow'

interface HomePlanCardProps {
  examOn: boolean
  onOpenPlanner: () => void
  onOpenExam: (programId: string) => void
}

/** Shows the next task and, below it, the progress towards the exam. */
export function HomePlanCard({ examOn, onOpenPlanner, onOpenExam }: HomePlanCardProps) {
  const { Exam } = homeCards
  return (
    <div className="divide-y divide-line rounded-vm-xl bg-surf inset-ring inset-ring-line">
      <NextTaskRow onOpenPlanner={onOpenPlanner} />
      {examOn && Exam && <Exam onOpen={onOpenExam} />}
    </div>
  )
}
