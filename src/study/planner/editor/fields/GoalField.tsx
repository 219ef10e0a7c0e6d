/*
 * Edits how much work a task asks for: a number of focus rounds and a short list of goals. The
 * values live in the form, so an edit to a goal builds a new array and reports it whole through
 * onChange. The rounds are also shown as minutes, using the focus length from the study store.
 */
import { toPersianDigits } from '@/core/format/persian'
import { takingRow } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { metricUnitLabel } from '../../../data/days/calendar'
import type { TaskMetric } from '../../../data/records/tasks'
import { useStudyStore } from '../../../data/store/studyStore'
import { leaveOnEnter } from '../../../shared/leaveOnEnter'
import { maxMetricCount, metricKinds } from '../../plannerChoices'
import { type FormProps, mostGoals } from '../editorForm'
import { EditorSection } from './EditorSection'
import { NumberStepper } from './NumberStepper'

interface GoalFieldProps extends Pick<FormProps, 'onChange'> {
  rounds: number
  /**
   * The order matters, because rows are keyed and replaced by index, and withStoredProgress also
   * falls back on the index. A key made from the label would change with each typed letter, and
   * the input would lose its focus.
   */
  goals: TaskMetric[]
}

/**
 * The buttons for adding go away once there are mostGoals goals, because withStoredProgress cuts
 * off what is beyond that number. A new goal starts with the target of its kind, nothing done and
 * an empty label.
 */
export function GoalField({ rounds, goals, onChange }: GoalFieldProps) {
  // With 25 minutes a round, 3 rounds are shown as about 75 minutes.
  const roundMinutes = useStudyStore(state => state.preferences.focus_minutes)
  // A goal of kind count can be added again, since its label tells it from the others. Any other
  // kind is offered only while no goal has it.
  const addable = metricKinds.filter(({ kind }) => kind === 'count' || !goals.some(goal => goal.kind === kind))
  return (
    <EditorSection icon="target" title="هدف">
      <div className="flex items-center gap-2">
        <p className="flex-1 text-[11.5px] text-mut">
          <strong className="block font-bold text-[13px] text-ink">چند دور تمرکز؟</strong>
          {`حدود ${toPersianDigits(rounds * roundMinutes)} دقیقه`}
        </p>
        <NumberStepper
          value={rounds}
          min={1}
          max={12}
          step={1}
          label="دور"
          onChange={next => onChange({ rounds: next })}
        />
      </div>
      {goals.map((goal, index) => (
        <GoalRow
          key={index}
          goal={goal}
          onChange={changed => onChange({ goals: goals.with(index, changed) })}
          onRemove={() => onChange({ goals: goals.toSpliced(index, 1) })}
        />
      ))}
      {goals.length < mostGoals && (
        <div className="flex flex-wrap gap-1.5">
          {addable.map(({ kind, label, target }) => (
            <Button
              key={kind}
              size="sm"
              variant="secondary"
              pill
              className="px-3 text-[12.5px]"
              icon={<Icon name="plus" size={13} strokeWidth={2.6} className="text-brand-text" />}
              onClick={() => onChange({ goals: [...goals, { kind, target, done: 0, label: '' }] })}
            >
              {label}
            </Button>
          ))}
        </div>
      )}
    </EditorSection>
  )
}

interface GoalRowProps {
  goal: TaskMetric
  /**
   * Gets the whole goal, with its done count carried over unchanged.
   */
  onChange: (goal: TaskMetric) => void
  onRemove: () => void
}

/**
 * Only a count has a label to type, and other kinds show their unit instead. From a target of 20
 * the step is 5, so going up runs 19, 20, 25, and going down runs 25, 20, 15, 14.
 */
function GoalRow({ goal, onChange, onRemove }: GoalRowProps) {
  const unit = metricUnitLabel(goal)
  return (
    <div className="flex items-center gap-2 border-line border-t pt-2.5">
      {goal.kind === 'count' ? (
        <input
          value={goal.label}
          maxLength={24}
          aria-label="چی رو می‌شمری"
          placeholder="چی؟ مثلاً لغت"
          onChange={event => onChange({ ...goal, label: event.target.value })}
          onKeyDown={leaveOnEnter}
          className="h-9 w-0 flex-1 rounded-vm-sm bg-field px-2.5 text-[13px] text-ink inset-ring inset-ring-line-strong placeholder:text-faint"
        />
      ) : (
        <p className="flex-1 font-bold text-[13px] text-ink">{unit}</p>
      )}
      <NumberStepper
        value={goal.target}
        min={1}
        max={maxMetricCount}
        step={goal.target >= 20 ? 5 : 1}
        label={unit}
        onChange={target => onChange({ ...goal, target })}
      />
      <IconButton
        label="برداشتن این هدف"
        tone="plain"
        size={32}
        className="-me-1.5 text-faint"
        data-final
        onClick={takingRow(onRemove, 'final')}
      >
        <Icon name="x" size={15} />
      </IconButton>
    </div>
  )
}
