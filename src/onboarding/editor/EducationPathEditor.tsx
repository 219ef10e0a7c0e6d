import { useState } from 'react'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { Button } from '@/ui/controls/Button'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { AnimatePresence, m } from '@/ui/motion/m'
import { StepFrame } from '@/ui/steps/StepFrame'
import { type OnboardingCatalog, useOnboardingCatalog } from '../catalog'
import {
  type EducationPath,
  isPathComplete,
  isSamePath,
  nextPathStep,
  type PathStep,
  pathCrumbs,
  pathSteps,
} from '../educationPath'
import { BranchChoices } from '../path/BranchChoices'
import { catalogErrorTexts, RetryButton } from '../path/CatalogError'
import { FieldGroupChoices } from '../path/FieldGroupChoices'
import { GradeChoices } from '../path/GradeChoices'
import { LevelChoices } from '../path/LevelChoices'
import { MajorChoices } from '../path/MajorChoices'
import { PathCrumbs } from '../path/PathCrumbs'
import { describePathStep, pathStepTexts } from '../path/pathStepTexts'
import { editPath, pathOfStudent } from './educationPathEdit'

interface EducationPathEditorProps {
  /** The student's present grade and major. */
  gradeId: number | null
  majorId: number | null
  saving: boolean
  onSave: (path: EducationPath) => void
  onExit: () => void
}

/** The questions of the education path once more, for a student who has been through them. */
export function EducationPathEditor(props: EducationPathEditorProps) {
  const { data: catalog, isError, refetch } = useOnboardingCatalog()
  if (catalog) return <EducationPathEditorBody catalog={catalog} {...props} />
  if (!isError) return <PageSpinner />
  return (
    <StepFrame {...catalogErrorTexts} onBack={props.onExit}>
      <RetryButton onPress={() => void refetch()} />
    </StepFrame>
  )
}

const choices = {
  level: LevelChoices,
  branch: BranchChoices,
  fieldGroup: FieldGroupChoices,
  major: MajorChoices,
  grade: GradeChoices,
}

const gradeTexts = {
  title: 'مسیر تحصیلی',
  description: 'برای عوض کردن، روی هر بخش مسیر بزن یا پایه رو عوض کن. کتاب‌های «برای تو» از همین مسیر چیده می‌شن.',
}

function EducationPathEditorBody({
  catalog,
  gradeId,
  majorId,
  saving,
  onSave,
  onExit,
}: EducationPathEditorProps & { catalog: OnboardingCatalog }) {
  const [initial] = useState(() => pathOfStudent(catalog, gradeId, majorId))
  const [path, setPath] = useState(initial)
  const [{ step, direction }, setPlace] = useState<{ step: PathStep; direction: 1 | -1 }>({
    step: isPathComplete(catalog, initial) ? 'grade' : 'level',
    direction: 1,
  })
  const still = useReducedMotion()
  const isGrade = step === 'grade'
  const StepChoices = choices[step]

  const goBack = () => {
    const steps = pathSteps(catalog, path)
    const previous = steps[steps.indexOf(step) - 1]
    if (previous) setPlace({ step: previous, direction: -1 })
    else onExit()
  }

  const choose = (patch: Partial<EducationPath>) => {
    // The page leaves when the path is saved, and would take a later choice along unsaved.
    if (saving) return
    const next = editPath(catalog, path, step, patch)
    setPath(next)
    // The grade is the last question, so only others lead on.
    if (!isGrade) setPlace({ step: nextPathStep(catalog, next, step) as PathStep, direction: 1 })
  }

  return (
    <StepFrame
      title={isGrade ? gradeTexts.title : pathStepTexts[step].title}
      description={isGrade ? gradeTexts.description : describePathStep(step, catalog, path)}
      onBack={goBack}
      crumbs={<PathCrumbs crumbs={pathCrumbs(catalog, path, step)} onGo={step => setPlace({ step, direction: -1 })} />}
      footer={
        isGrade && (
          <Button
            size="xl"
            block
            icon={<Icon name="check" size={20} strokeWidth={2.6} />}
            loading={saving}
            disabled={!isPathComplete(catalog, path) || isSamePath(path, initial)}
            onClick={() => onSave(path)}
          >
            ذخیرهٔ مسیر
          </Button>
        )
      }
    >
      <AnimatePresence mode="wait" initial={false} custom={direction}>
        <m.div
          key={step}
          ref={showFromTop}
          custom={direction}
          variants={still ? fades : slides}
          initial="enter"
          animate="center"
          exit="exit"
        >
          <StepChoices catalog={catalog} draft={path} onChoose={choose} />
        </m.div>
      </AnimatePresence>
    </StepFrame>
  )
}

/** The step before may have been scrolled. */
const showFromTop = (step: HTMLElement | null) => step?.closest('main')?.scrollIntoView()

const arrive = { duration: 0.26, ease: [0.22, 1, 0.36, 1] } as const
const leave = { duration: 0.12 }
const slides = {
  enter: (direction: number) => ({ opacity: 0, x: -28 * direction }),
  center: { opacity: 1, x: 0, transition: arrive },
  exit: (direction: number) => ({ opacity: 0, x: 20 * direction, transition: leave }),
}
const fades = {
  enter: { opacity: 0 },
  center: { opacity: 1, transition: arrive },
  exit: { opacity: 0, transition: leave },
}
