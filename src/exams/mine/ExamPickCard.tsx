import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { useExamPrograms } from '../data/examQueries'
import { oneProgramPerProvider, ProviderLogos, providerNames } from '../ProviderLogos'

const examPickFeatures: { icon: IconName; label: string }[] = [
  { icon: 'cal', label: 'روزشمار تا آزمون' },
  { icon: 'list', label: 'بودجهٔ هر درس' },
  { icon: 'twinkle', label: 'برنامه با dazo' },
]

/** Invites a student without exams to pick one. */
export function ExamPickCard({ onPick }: { onPick: () => void }) {
  const fitting = (useExamPrograms().data ?? []).filter(({ fits }) => fits)
  const programs = oneProgramPerProvider(fitting, 3)
  return (
    <button
      type="button"
      onClick={onPick}
      className="press-98 flex min-h-52 w-full flex-col justify-between gap-3.5 rounded-vm-xl bg-surf bg-radial-[ellipse_90%_100%_at_100%_0%] from-ember/14 to-70% to-transparent p-4 text-start inset-ring inset-ring-line"
    >
      <span className="flex items-center gap-3">
        {programs.length > 0 ? (
          <ProviderLogos programs={programs} size={34} overlap={12} />
        ) : (
          <span className="grid size-11 shrink-0 place-items-center rounded-vm-md bg-ember-quiet text-ember-text">
            <Icon name="exam" size={22} />
          </span>
        )}
        <span className="min-w-0 flex-1">
          <span className="block font-black text-[16px] text-ink">آزمون آزمایشی داری؟</span>
          <span className="block text-[12px] text-mut leading-relaxed">
            {programs.length > 0
              ? `${providerNames(programs)} برای پایه‌ات برنامه دارن`
              : 'قلمچی، ماز، گاج… رو انتخاب کن'}
          </span>
        </span>
      </span>
      <span className="flex gap-2">
        {examPickFeatures.map(({ icon, label }) => (
          <span
            key={label}
            className="flex min-w-0 flex-1 flex-col items-center gap-1.5 rounded-vm-md bg-ink/4 px-1 py-2.5 text-center font-bold text-[11px] text-mut"
          >
            <Icon name={icon} size={17} className="text-ember-text" />
            {label}
          </span>
        ))}
      </span>
      <span className="flex h-11 items-center justify-center gap-1.5 rounded-full bg-grad-ember font-extrabold text-[14px] text-on-brand shadow-vm-ember">
        <span className="label-middle">آزمونم رو انتخاب کنم</span>
        <Icon name="fwd" size={15} strokeWidth={2.6} />
      </span>
    </button>
  )
}
