/*
 * Lists three short rules of the race, worded by whether it pays prizes.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'

interface RaceRulesProps {
  /** The study time that a prize needs. */
  minSeconds: number
  paying: boolean
}

export function RaceRules({ minSeconds, paying }: RaceRulesProps) {
  // Rounded to whole minutes: 1500 seconds give 25, but 29 give 0, and then the rule about equal
  // minutes is shown in place of a prize from zero minutes.
  const minutes = Math.round(minSeconds / 60)
  const rules = [
    'فقط دقیقه‌های تمرکز، با هر سه تایمر',
    paying && minutes > 0 ? `جایزه از ${toPersianDigits(minutes)} دقیقه` : 'دقیقهٔ برابر، رتبهٔ برابر',
    paying ? 'نیمه‌شب بسته و آفرین واریز می‌شه' : 'نیمه‌شب از نو',
  ]
  return (
    <ul aria-label="قانون‌های مسابقه" className="flex flex-col gap-1 text-[11.5px] text-mut">
      {rules.map(rule => (
        <li key={rule} className="flex items-center gap-1.5">
          <Icon name="check" size={12} strokeWidth={3} className="shrink-0 text-brand-text" />
          {rule}
        </li>
      ))}
    </ul>
  )
}
