/*
 * Lists the numbered steps of an invitation, worded by `inviteSteps` from the economy settings and
 * the way the app was installed. The markup is the same for any number of steps.
 */
import { toPersianDigits } from '@/core/format/persian'
import { useEconomyConfig } from '../economyConfig'
import { SheetSection } from '../sheets/SheetSection'
import { inviteSteps } from './inviteTexts'

/** `store` says that the app was installed from an app store. */
export function InviteHowItWorks({ store }: { store: boolean }) {
  // `store` only changes the wording: with it the friend types the code in, without it the link
  // brings the code along.
  const steps = inviteSteps(useEconomyConfig().invite, store)
  // Titles serve as keys, so they must differ within one list. The last step gets the filled
  // circle and drops the dashed line, which would lead nowhere.
  return (
    <SheetSection title="چطوری کار می‌کنه">
      <ol className="px-1">
        {steps.map(({ title, note }, index) => (
          <li key={title} className="group flex gap-3">
            <div aria-hidden className="flex flex-col items-center">
              <span className="grid size-7 place-items-center rounded-full bg-brand-quiet font-black text-[13px] text-brand-text group-last:bg-grad-brand group-last:text-on-brand">
                <span className="label-middle">{toPersianDigits(index + 1)}</span>
              </span>
              <span className="my-1 flex-1 border-line-strong border-s-2 border-dashed group-last:hidden" />
            </div>
            <div className="min-w-0 pt-0.5 pb-4 group-last:pb-0">
              <p className="font-extrabold text-[13.5px] text-ink">{title}</p>
              <p className="text-[12px] text-mut leading-5">{note}</p>
            </div>
          </li>
        ))}
      </ol>
    </SheetSection>
  )
}
