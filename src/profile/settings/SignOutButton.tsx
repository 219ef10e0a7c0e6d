/*
 * Draws the sign-out button, which asks for confirmation and can warn of losses before the student
 * leaves. useSignOut owns the steps and the list of losses; this component turns the current step
 * into title, colours and warning, and reports presses back.
 */
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { ToneTile } from '../rows/ToneTile'
import { useSignOut } from './useSignOut'

/**
 * Has no entry for the two busy steps, which borrow the armed title.
 */
const titles = {
  idle: 'خروج از حساب',
  armed: 'مطمئنی؟ دوباره بزن تا خارج شی',
  warned: 'با این حال خارج شو',
}

/** The warning would push the button below the edge of the sheet. */
const showWhole = (block: HTMLElement | null) => block?.scrollIntoView({ block: 'nearest' })

export function SignOutButton({ isOffered }: { isOffered: boolean }) {
  const { step, losses, press } = useSignOut(isOffered)
  // A tap judged to be stray is swallowed in onClick, and press isn't called.
  const isStrayTap = useStrayTap(step)
  const isBusy = step === 'checking' || step === 'leaving'
  // True for the warned and busy steps as well, so the button stays red until the step is idle
  // again.
  const isArmed = step !== 'idle'
  // The ref is set only in the warned step, so React calls showWhole when that step begins and not
  // on each render.
  return (
    <div ref={step === 'warned' ? showWhole : undefined} className="flex scroll-mb-5 flex-col gap-2.5">
      {step === 'warned' && (
        <div role="alert" className="flex gap-2.5 rounded-vm-lg bg-ember-quiet p-3.5 text-ember-text">
          <Icon name="warn" size={18} className="mt-0.5 shrink-0" />
          <ul className="flex flex-col gap-1 text-pretty font-bold text-[12.5px] leading-[1.8]">
            {losses.map(loss => (
              <li key={loss}>{loss}</li>
            ))}
          </ul>
        </div>
      )}
      <button
        type="button"
        disabled={isBusy}
        aria-busy={isBusy}
        data-final
        onClick={event => isStrayTap(event, 'final') || press()}
        className={mergeClassNames(
          'press-98 flex w-full items-center gap-3 rounded-vm-xl p-3.5 text-start disabled:opacity-60',
          isArmed ? 'bg-danger-quiet inset-ring inset-ring-danger/40' : 'bg-raised inset-ring inset-ring-line-strong',
        )}
      >
        <ToneTile tone="danger" icon="logout" />
        <span className="min-w-0 flex-1">
          <span className="block font-extrabold text-[14px] text-danger">{titles[isBusy ? 'armed' : step]}</span>
          <span className="block text-[11.5px] text-faint">فقط از همین دستگاه خارج می‌شی</span>
        </span>
      </button>
    </div>
  )
}
