import { type ReactNode, useId } from 'react'

export function SheetSection({ title, children }: { title: string; children: ReactNode }) {
  const id = useId()
  return (
    <section aria-labelledby={id} className="flex flex-col gap-2.5">
      <h3 id={id} className="px-1 font-black text-[15px] text-ink">
        {title}
      </h3>
      {children}
    </section>
  )
}
