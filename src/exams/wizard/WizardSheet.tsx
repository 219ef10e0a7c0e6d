import { toPersianDigits } from '@/core/format/persian'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useExamPrograms, useMyExams } from '../data/examQueries'
import type { MyExam } from '../data/examRecords'
import { canAddExam, examAddRoom, isCustomExam } from '../followedExams'
import { CustomStep } from './CustomStep'
import type { ExamWizardSheetProps } from './ExamWizardSheet'
import { ProgramList } from './ProgramList'
import { ProviderStep } from './ProviderStep'
import { SetupStep } from './SetupStep'
import {
  chooseProgram,
  chooseProvider,
  type ExamWizardMode,
  stepBack,
  useWizardState,
  type WizardState,
  type WizardStep,
} from './wizardState'

interface WizardSheetProps extends Omit<ExamWizardSheetProps, 'mode'> {
  open: boolean
  mode: ExamWizardMode
}

const noExams: MyExam[] = []

export function WizardSheet({ open, mode, layer, onClose, onSaved }: WizardSheetProps) {
  const { exams: mine, max, maxCustom } = useMyExams().data ?? { exams: noExams, max: 3, maxCustom: 0 }
  const isAdding = mode.kind === 'add'
  const programs = useExamPrograms(open && isAdding)
  const opening = useOpeningKey(open)
  const key = `${opening} ${mode.kind} ${mode.kind === 'edit' ? mode.exam.program.id : ''}`
  const [state, setState] = useWizardState(key, mode)

  const taken = new Set(mine.map(exam => exam.program.id))
  const offered = programs.data ?? []
  const room = examAddRoom(mine, max, maxCustom)
  // Whoever has come to the setup may finish it. The save itself fills the last place, while the sheet still closes.
  const isFull = (state.step === 'provider' || state.step === 'program') && !canAddExam(mine, max, maxCustom)
  const title = wizardTitle(mode, state, mine.length > 0)
  const edited = mode.kind === 'edit' ? mode.exam : undefined
  const followed = mine.find(exam => exam.program.id === edited?.program.id) ?? edited
  const program = followed?.program ?? offered.find(({ id }) => id === state.programId)

  const report = useLatestCallback((id: string | null, answered: number) => {
    // With a slow network the student may have closed the sheet by now, and even opened it again for another exam.
    const isWaiting = open && answered === opening
    onSaved?.(id, isWaiting)
    if (isWaiting) onClose()
  })
  const finish = (id: string | null) => report(id, opening)

  return (
    <StudyDrawer
      open={open}
      onOpenChange={next => !next && onClose()}
      title={title}
      maxHeight="90%"
      layer={layer}
      virtualKeyboardAware
    >
      <SheetHeader
        title={
          <span className="flex items-center gap-2.5">
            {isAdding && state.step !== 'provider' && (
              <IconButton label="قبلی" size={36} onClick={() => setState(stepBack(state, offered))}>
                <Icon name="back" size={17} />
              </IconButton>
            )}
            <span className="truncate">{title}</span>
          </span>
        }
        subtitle={isAdding && <StepDots step={state.step} />}
        onClose={onClose}
      />
      {isFull && (
        <ScrollColumn>
          <p className="py-4 text-[13.5px] text-mut leading-loose">
            {toPersianDigits(
              `تا ${max} آزمون آزمایشی و ${maxCustom} امتحان خودت رو می‌شه با هم دنبال کرد. برای اضافه کردن یکی، اول یکی رو از «ویرایش» حذف کن.`,
            )}
          </p>
        </ScrollColumn>
      )}
      {!isFull && state.step === 'provider' && (
        <ProviderStep
          programs={programs}
          taken={taken}
          room={room}
          max={max}
          onOwn={() => setState({ ...state, step: 'custom' })}
          onPick={group => setState(chooseProvider(state, group))}
        />
      )}
      {!isFull && state.step === 'program' && (
        <ScrollColumn>
          <ProgramList
            programs={offered.filter(({ provider }) => provider === state.provider)}
            taken={taken}
            onPick={id => setState(chooseProgram(state, id))}
          />
        </ScrollColumn>
      )}
      {!isFull && state.step === 'setup' && program && (
        <SetupStep key={key} program={program} followed={followed} state={state} onChange={setState} onDone={finish} />
      )}
      {state.step === 'custom' && <CustomStep key={key} mode={mode} layer={layer} onDone={finish} />}
    </StudyDrawer>
  )
}

function wizardTitle(mode: ExamWizardMode, { step, provider }: WizardState, followsAny: boolean) {
  switch (step) {
    case 'provider':
      return followsAny ? 'یه آزمون دیگه اضافه کن' : 'تو کدوم آزمون شرکت می‌کنی؟'
    case 'program':
      return provider ?? 'کدوم برنامه؟'
    case 'setup':
      return mode.kind === 'edit' ? 'ویرایش آزمون' : 'انتخاب‌ها و هدفت'
    case 'custom': {
      const isSaved = mode.kind === 'edit' ? isCustomExam(mode.exam) : mode.kind === 'custom' && Boolean(mode.draft.id)
      return isSaved ? 'ویرایش امتحان' : 'امتحان خودم'
    }
  }
}

function StepDots({ step }: { step: WizardStep }) {
  const steps: WizardStep[] = step === 'custom' ? ['provider', 'custom'] : ['provider', 'program', 'setup']
  const place = steps.indexOf(step)
  return (
    <span role="img" aria-label={toPersianDigits(`قدم ${place + 1} از ${steps.length}`)} className="mt-2 flex gap-1.5">
      {steps.map((other, index) => (
        <span
          key={other}
          className={mergeClassNames(
            'h-1 rounded-full transition-[width,background-color] duration-250',
            index <= place ? 'w-6 bg-brand-mark' : 'w-2.5 bg-ink/14',
          )}
        />
      ))}
    </span>
  )
}
