import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { ExamCounselList } from '@/exams/counsel/ExamCounselList'
import { useMyExams } from '@/exams/data/examQueries'
import { Icon } from '@/ui/icons/Icon'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { type CounselGoal, counselGoals, useModeStore } from '../../settings/tutorSettings'
import { ZerivuPanelSheet } from '../ZerivuPanelSheet'

interface CounselGoalPickerProps {
  open: boolean
  onClose: () => void
  layer: number
  current: CounselGoal | null
  onPick: (goal: CounselGoal) => void
  /** A choice costs velmor, because a question waits for it. */
  isFinal: boolean
}

/** Picks what the counsellor plans for: one of the student's mock exams, or a general goal. */
export function CounselGoalPicker({ open, onClose, layer, current, onPick, isFinal }: CounselGoalPickerProps) {
  const pick = (goal: CounselGoal) => {
    onPick(goal)
    onClose()
  }
  const pickExam = (programId: string) => {
    onPick('mock')
    useModeStore.setState({ goalExam: programId })
    onClose()
  }
  return (
    <ZerivuPanelSheet
      open={open}
      onClose={onClose}
      layer={layer}
      title="برای چی برنامه بچینیم؟"
      description="مشاور برنامه و پیشنهادهاش رو با همین هدف جور می‌کنه."
    >
      <ScrollColumn>
        <div data-final={isFinal || undefined} className="flex flex-col gap-3.5">
          <MockExams isChosen={current === 'mock'} layer={layer} onPick={pickExam} />
          <div className="flex flex-col gap-2">
            {counselGoals.map(({ id, label, hint }) => (
              <button
                key={id}
                type="button"
                aria-pressed={current === id}
                onClick={() => pick(id)}
                className="press-98 flex min-h-15 items-center gap-3 rounded-vm-lg bg-surf px-4 py-2 text-start inset-ring inset-ring-line aria-pressed:bg-ember-quiet aria-pressed:inset-ring-ember"
              >
                <span className="min-w-0 flex-1">
                  <span className="block font-extrabold text-[14px] text-ink">{label}</span>
                  <span className="block text-[12px] text-mut">{hint}</span>
                </span>
                {current === id && <Icon name="check" size={18} className="text-ember-text" />}
              </button>
            ))}
          </div>
        </div>
      </ScrollColumn>
    </ZerivuPanelSheet>
  )
}

interface MockExamsProps {
  isChosen: boolean
  layer: number
  onPick: (programId: string) => void
}

function MockExams({ isChosen, layer, onPick }: MockExamsProps) {
  const exams = useMyExams(useFeatureFlag('exam_prep')).data?.exams ?? []
  const goalExam = useModeStore(state => state.goalExam)
  const selected = isChosen ? (goalExam ?? exams[0]?.program.id ?? null) : null
  return (
    <>
      <ExamCounselList variant="pick" selected={selected} onSelect={onPick} layer={layer} />
      {exams.length > 0 && <h3 className="font-extrabold text-[12px] text-faint">یا یه هدف کلی</h3>}
    </>
  )
}
