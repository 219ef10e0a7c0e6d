/*
 * Shows the controls that pick or enter a value, wired to local state so that they really respond.
 * The parent owns the values: a control receives its value and reports a change, and the setter
 * brings the new value back on the next render. Some state is shared on purpose between two
 * controls, which makes one follow the other. Disabled switches and the segmented control without
 * a choice get empty handlers, so they stay as they are drawn.
 */
import { useId, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Checkbox } from '@/ui/controls/Checkbox'
import { SearchField } from '@/ui/controls/SearchField'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { Slider } from '@/ui/controls/Slider'
import { Switch } from '@/ui/controls/Switch'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { Card } from '@/ui/surfaces/Card'
import { Sample } from './Sample'

const modes = [
  { value: 'pomodoro', label: 'پومودورو', hint: '۲۵ دقیقه' },
  { value: 'countdown', label: 'شمارش معکوس', hint: 'زمان دلخواه' },
  { value: 'stopwatch', label: 'کرنومتر', hint: 'بی‌پایان' },
]
/**
 * The third segmented control takes the first three of these, leaving out 'year', and passes null
 * to show a control where nothing is chosen.
 */
const ranges = [
  { value: 'day', label: 'امروز' },
  { value: 'week', label: 'هفته' },
  { value: 'month', label: 'ماه' },
  { value: 'year', label: 'سال' },
]
/**
 * Counts are ready text in Persian digits, which lets one read '۹۹+'; the last tab has no count,
 * to show a tab without one.
 */
const tabs = [
  { value: 'tasks', label: 'کارها', count: '۱۲' },
  { value: 'exams', label: 'آزمون‌ها', count: '۰' },
  { value: 'notes', label: 'نکته‌ها', count: '۹۹+' },
  { value: 'marks', label: 'نشانک' },
]
/**
 * Order matters: the first task starts checked and the second is the one drawn with done. The text
 * also identifies a task in the done list, so it must be unique.
 */
const tasks = ['خواندن گفتار ۲ زیست', 'بیست تست فیزیک', 'مرور لغت‌های درس ۷']

export function Choices() {
  const [mode, setMode] = useState('pomodoro')
  const [range, setRange] = useState('week')
  const [tab, setTab] = useState('tasks')
  // Feeds two switches, the second one inverted, so turning either one on turns the other off.
  const [reminders, setReminders] = useState(true)
  // Checking appends the task and unchecking filters it out into a new array; changing the array
  // in place would not make React render again.
  const [done, setDone] = useState([tasks[0]])
  const [minutes, setMinutes] = useState(45)
  // Moves the gold slider and the left-to-right one together, so the same value can be compared in
  // both directions: at 80 of 100 they fill from opposite sides.
  const [goal, setGoal] = useState(80)
  const [query, setQuery] = useState('')
  // The kit page can mount this group twice at once, and a fixed id would then occur twice in the
  // document; useId gives each copy its own, so a switch is named by the text beside it.
  const reminder = useId()
  return (
    <>
      <Sample name="SegmentedControl neutral, brand" className="grid">
        <SegmentedControl segments={ranges} value={range} onChange={setRange} aria-label="بازهٔ گزارش" />
        <SegmentedControl tone="brand" segments={modes} value={mode} onChange={setMode} aria-label="نوع تایمر" />
        <SegmentedControl segments={ranges.slice(0, 3)} value={null} onChange={() => {}} aria-label="بی انتخاب" />
      </Sample>
      <Sample name="UnderlineTabs" className="block">
        <UnderlineTabs tabs={tabs} value={tab} onChange={setTab} />
      </Sample>
      <Sample name="Switch on, off, disabled">
        <span id={reminder} className="font-bold text-[14px]">
          یادآوری شبانه
        </span>
        <Switch labelledBy={reminder} checked={reminders} onChange={setReminders} />
        <Switch label="قفل تمرکز" checked={!reminders} onChange={value => setReminders(!value)} />
        <Switch label="بدون اینترنت" checked disabled onChange={() => {}} />
        <Switch label="بدون اینترنت" checked={false} disabled onChange={() => {}} />
      </Sample>
      <Sample name="Checkbox checked, done, empty, mark" className="grid gap-2.5">
        {tasks.map(task => (
          <span key={task} className="flex items-center gap-3 text-[14px]">
            <Checkbox
              label={task}
              checked={done.includes(task)}
              done={task === tasks[1]}
              onChange={checked => setDone(checked ? [...done, task] : done.filter(other => other !== task))}
            />
            {task}
          </span>
        ))}
        <span className="flex items-center gap-3 text-[13px] text-mut">
          <Checkbox checked size={18} />
          همهٔ کارهای دیروز انجام شد
        </span>
      </Sample>
      <Sample name="Slider brand, gold, ltr" className="grid gap-2">
        <Card>
          <p className="mb-1 flex justify-between font-bold text-[14px]">
            زمان تمرکز
            <span className="text-brand-text">{toPersianDigits(minutes)} دقیقه</span>
          </p>
          <Slider
            label="زمان تمرکز"
            valueText={`${toPersianDigits(minutes)} دقیقه`}
            min={5}
            max={120}
            value={minutes}
            onChange={setMinutes}
          />
        </Card>
        <Slider tone="gold" label="هدف آفرین" min={0} max={100} value={goal} onChange={setGoal} />
        <Slider dir="ltr" label="جای پخش" min={0} max={100} value={goal} onChange={setGoal} />
      </Sample>
      <Sample name="SearchField" className="grid">
        <SearchField value={query} onChange={setQuery} placeholder="جست‌وجو در کتاب‌ها" />
      </Sample>
    </>
  )
}
