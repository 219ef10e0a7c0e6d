import type { ComponentProps, ReactNode } from 'react'
import { PageBody } from '@/ui/surfaces/PageBody'

/** The title and the content column, which the library and its skeleton share so that nothing moves between them. */
export function LibraryPage({ subtitle, children, ...column }: ComponentProps<'div'> & { subtitle: ReactNode }) {
  return (
    <PageBody className="mx-auto max-w-270 px-4.5">
      <div {...column} className="flex flex-col gap-4">
        <header className="flex flex-col text-[12.5px] text-mut leading-5">
          <h1 className="font-black text-[24px] text-ink leading-10">کتابخانه</h1>
          {subtitle}
        </header>
        {children}
      </div>
    </PageBody>
  )
}
