/*
 * The form behind the timer settings. Touched fields are collected in edits and laid over the
 * stored preferences for display, and nothing is stored until the form is submitted. The small
 * builders number, toggle and sound turn a setting's name into the props of its control, so every
 * control reads the merged settings and writes through edit. Submitting saves the merged
 * preferences and then closes the sheet.
 */
import { type FormEvent, memo, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import type { AlertSound, StudyPreferences } from '../../data/records/preferences'
import { savePreferences } from '../../data/store/studyActions'
import { hasNativeTimer } from '../../data/timer/nativeTimer'
import { previewAlertSound } from '../../data/timer/timerAlerts'
import { type TimerSettings, timerSettingsSchema } from '../../shared/timerSettings'
import { AlertAccessRows } from './AlertAccessRows'
import { AlertSoundPicker } from './AlertSoundPicker'
import { NumberStepperField } from './NumberStepperField'
import { PomodoroCyclePreview } from './PomodoroCyclePreview'
import { SettingsSection } from './SettingsSection'
import { SettingsToggleRow } from './SettingsToggleRow'

export interface TimerSettingsProps {
  /**
   * While this is false the memo comparison reports equal props, so renders from the parent are
   * skipped; while it is true each of them goes through.
   */
  open: boolean
  preferences: StudyPreferences
  onClose: () => void
}

/**
 * Gives each setting its own name if its type fits Value and never if not; the lookup over all
 * names then drops the nevers. FieldOf<number> accepts 'focus_minutes' and rejects
 * 'alert_vibrate'.
 */
type FieldOf<Value> = {
  [Name in keyof TimerSettings]: TimerSettings[Name] extends Value ? Name : never
}[keyof TimerSettings]

/**
 * The steppers take their bounds from the schema, so the two can't drift apart. The assertions
 * rely on every number setting having both a minimum and a maximum there.
 */
function limits(name: FieldOf<number>) {
  const { minValue, maxValue } = timerSettingsSchema.shape[name]
  return { min: minValue!, max: maxValue! }
}

/**
 * The dividing lines go between direct children, so each row must be one. Clipping keeps a row's
 * background inside the rounded corners.
 */
const list = 'divide-y divide-line overflow-hidden rounded-vm-lg bg-raised inset-ring inset-ring-line'

// While the sheet closes it keeps what it showed.
export const TimerSettingsForm = memo(
  function TimerSettingsForm({ preferences, onClose }: TimerSettingsProps) {
    // Only what the student touched: the rest follows the stored settings, which the server may change meanwhile.
    const [edits, setEdits] = useState<Partial<TimerSettings>>({})
    // A stepper reports its number only when left, so edits knows nothing of it during typing.
    // Without this flag the save button would stay disabled and could not take the press that ends
    // the typing.
    const [isTyping, setIsTyping] = useState(false)
    const [isSaving, setIsSaving] = useState(false)
    // The function itself is passed, so React calls it once on mount and the answer stays the same
    // for the life of the form.
    const [isNative] = useState(hasNativeTimer)

    // Edits come last and win over the stored values.
    const settings: TimerSettings = { ...preferences, ...edits }
    // Compares values, not the mere presence of an edit: going from 25 to 30 and back leaves an
    // entry in edits, but it equals the stored 25 and counts as unchanged.
    const isChanged = Object.entries(edits).some(([name, value]) => value !== preferences[name as keyof TimerSettings])
    // On blur the field commits first and the form clears isTyping after it, in one event. The
    // button therefore stays enabled if the number is new and goes back to disabled if it is not.
    const canSave = isChanged || isTyping

    // Builds on the latest state, so two changes within one event are both kept.
    const edit = (change: Partial<TimerSettings>) => setEdits(before => ({ ...before, ...change }))
    // The name also serves as the input's name, and the bounds come along, so a single spread sets
    // up a whole stepper.
    const number = (name: FieldOf<number>) => ({
      ...limits(name),
      name,
      value: settings[name],
      onChange: (value: number) => edit({ [name]: value }),
    })
    const toggle = (name: FieldOf<boolean>) => ({
      checked: settings[name],
      onChange: (checked: boolean) => edit({ [name]: checked }),
    })
    const sound = (name: 'alert_focus_sound' | 'alert_break_sound') => ({
      value: settings[name],
      onChange: (value: AlertSound) => {
        edit({ [name]: value })
        // The sound is passed by itself because settings still holds the old one here. The alarm
        // stream is taken from settings, so a switch just flipped is heard before it is saved; the
        // other preferences are the stored ones.
        previewAlertSound(value, { ...preferences, alert_alarm_stream: settings.alert_alarm_stream })
      },
    })

    async function save(event: FormEvent) {
      // Keeps the browser from submitting the form itself, which would reload the page.
      event.preventDefault()
      // Disables the button while the save runs, so another press can't send it twice.
      setIsSaving(true)
      // The whole record is passed, with untouched fields taken from the preferences of the latest
      // render. The sheet closes only after this has resolved.
      await savePreferences({ ...preferences, ...edits })
      onClose()
    }

    return (
      <form
        onSubmit={save}
        // A number counts when its field is left, which the press on the button does.
        onInput={() => setIsTyping(true)}
        onBlur={() => setIsTyping(false)}
        className="flex min-h-0 flex-col"
      >
        <div className="flex min-h-0 flex-col gap-6 overflow-y-auto px-4.5 pt-1 pb-5">
          <SettingsSection icon="tomato" title="ریتم پومودورو" hint="طول هر دور و استراحت‌ها">
            <div className="grid grid-cols-2 gap-2">
              <NumberStepperField label="تمرکز" unit="دقیقه" {...number('focus_minutes')} />
              <NumberStepperField label="استراحت کوتاه" unit="دقیقه" {...number('short_break_minutes')} />
              <NumberStepperField label="استراحت بلند" unit="دقیقه" {...number('long_break_minutes')} />
              <NumberStepperField label="استراحت بلند بعد از" unit="دور" {...number('long_break_every')} />
            </div>
            <PomodoroCyclePreview
              focus={settings.focus_minutes}
              shortBreak={settings.short_break_minutes}
              longBreak={settings.long_break_minutes}
              every={settings.long_break_every}
            />
          </SettingsSection>

          <SettingsSection icon="bell" title="صدای پایان دور" hint="بزن تا بشنوی">
            <AlertSoundPicker label="پایان تمرکز" {...sound('alert_focus_sound')} />
            <AlertSoundPicker label="پایان استراحت و «هنوز هستی؟»" {...sound('alert_break_sound')} />
          </SettingsSection>

          <SettingsSection icon="phone" title="لرزش و اعلان" hint="وقتی اپ بازه یا گوشی قفله">
            <div className={list}>
              <SettingsToggleRow
                label="لرزش"
                description="پایان دور، گوشی چند بار کوتاه می‌لرزه."
                {...toggle('alert_vibrate')}
              />
              {isNative && (
                <SettingsToggleRow
                  label="حتی وقتی گوشی بی‌صداست"
                  description="مثل زنگ ساعت پخش می‌شه، با صدای زنگ ساعت گوشی."
                  {...toggle('alert_alarm_stream')}
                />
              )}
              <SettingsToggleRow
                label="صدا و لرزش شروع"
                description="با «شروع» و «ادامه» یه صدای کوتاه و لرزش ریز، با «مکث» یه تیک آروم."
                {...toggle('alert_start')}
              />
              <SettingsToggleRow
                label="تایمر در اعلان‌ها"
                description={
                  isNative
                    ? 'زمان دور روی صفحهٔ قفل و نوار اعلان دیده می‌شه، حتی وقتی اپ بسته‌ست.'
                    : 'وقتی از صفحه بیرون می‌ری، زمان دور توی اعلان‌های گوشی می‌مونه.'
                }
                {...toggle('alert_ongoing')}
              />
              <AlertAccessRows />
            </div>
          </SettingsSection>

          <SettingsSection icon="sliders" title="رفتار تایمر">
            <div className={list}>
              <SettingsToggleRow
                label="شروع خودکار استراحت"
                description="بعد از پایان تمرکز، استراحت خودش شروع می‌شه."
                {...toggle('auto_start_breaks')}
              />
              <SettingsToggleRow
                label="نمایش در جمع مطالعه"
                description="فقط نام کوچک و موضوع مطالعه‌ات دیده می‌شه."
                {...toggle('presence_enabled')}
              />
            </div>
          </SettingsSection>
        </div>
        <div className="shrink-0 border-line border-t px-4.5 pt-3 pb-4">
          <Button
            type="submit"
            variant={canSave ? 'primary' : 'secondary'}
            size="lg"
            block
            disabled={!canSave || isSaving}
          >
            {isSaving ? 'در حال ذخیره…' : canSave ? 'ذخیرهٔ تغییرها' : 'تغییری نداری'}
          </Button>
        </div>
      </form>
    )
  },
  (_, next) => !next.open,
)
