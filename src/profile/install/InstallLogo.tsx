import { Logo } from '@/ui/brand/Logo'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface InstallLogoProps {
  large?: boolean
  installed?: boolean
}

/** The logo in the shape of an app's icon. */
export const InstallLogo = ({ large = false, installed = false }: InstallLogoProps) => (
  <span
    className={mergeClassNames(
      'relative grid shrink-0 place-items-center bg-surf shadow-vm-float inset-ring inset-ring-line',
      large ? 'size-28 rounded-[32px]' : 'size-19 rounded-[22px]',
    )}
  >
    <Logo size={large ? 68 : 46} alive={large} label="" />
    {installed && (
      <span className="absolute -bottom-2 -left-2 grid size-9 place-items-center rounded-full bg-grad-brand text-on-brand shadow-vm-brand">
        <Icon name="check" size={19} strokeWidth={3} />
      </span>
    )}
  </span>
)
