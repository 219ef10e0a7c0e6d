/*
 * Shows a button that invites the student to pick a practice exam, with the logos and names of up
 * to four organisers.
 */
import type { ExamProgram } from '../data/examRecords'
import { oneProgramPerProvider, ProviderLogos, providerNames } from '../ProviderLogos'

export function ExamCounselInvite({ logos, onPick }: { logos: readonly ExamProgram[]; onPick: () => void }) {
  // One shortened list feeds both the logos and the names, so they agree. `ProviderLogos` uses the
  // organiser as key, so none may occur twice.
  const programs = oneProgramPerProvider(logos, 4)
  return (
    <button
      type="button"
      onClick={onPick}
      className="press-98 flex w-full items-center gap-3 rounded-vm-xl bg-surf p-3.5 text-start inset-ring inset-ring-line"
    >
      <ProviderLogos programs={programs} size={30} overlap={10} />
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[13.5px] text-ink">آزمون آزمایشی داری؟</span>
        <span className="block text-[11.5px] text-mut leading-relaxed">
          {`${providerNames(programs)} برای پایه‌ات برنامه دارن؛ برنامه با بودجه‌ش چیده می‌شه.`}
        </span>
      </span>
      <span className="shrink-0 font-extrabold text-[12.5px] text-brand-text">انتخاب</span>
    </button>
  )
}
