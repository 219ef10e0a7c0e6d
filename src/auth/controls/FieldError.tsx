import { Icon } from '@/ui/icons/Icon'

/** What is wrong with a field, read out at once. */
export function FieldError({ id, children }: { id?: string; children: string }) {
  return (
    <p id={id} role="alert" className="flex items-start gap-1.5 px-1 text-[13px] leading-6 font-bold text-danger">
      <Icon name="x" size={14} strokeWidth={3} className="mt-[5px] shrink-0" />
      {children}
    </p>
  )
}
