import { Icon } from '../icons/Icon'

/** Says what is wrong with a field or an action, and is read out at once. Renders nothing without a text. */
export function FieldError({ id, children }: { id?: string; children: string | null | undefined }) {
  if (!children) return null
  return (
    <p id={id} role="alert" className="flex items-start gap-1.5 px-1 text-[13px] leading-6 font-bold text-danger">
      <Icon name="x" size={14} strokeWidth={3} className="mt-[5px] shrink-0" />
      {children}
    </p>
  )
}
