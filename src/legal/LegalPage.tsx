import { type AnchorHTMLAttributes, useEffect } from 'react'
import { openInApp } from '@/core/history/openInApp'
import { goBack } from '@/core/history/router'
import { Icon } from '@/ui/icons/Icon'
import { followLocationHash } from './followLocationHash'
import { LegalDocumentView } from './LegalDocumentView'
import { type LegalDocumentId, legalDocumentPaths } from './legalDocument'
import { privacy } from './privacy'
import { terms } from './terms'

const legalDocuments = { privacy, terms }

const column = 'mx-auto w-full max-w-[448px] px-4.5'

export function LegalPage({ doc }: { doc: LegalDocumentId }) {
  useEffect(followLocationHash, [doc])
  const shown = legalDocuments[doc]
  return (
    <div dir="rtl" className="h-dvh overflow-y-auto overscroll-contain bg-bg text-ink">
      <header className="sticky top-0 z-10 bg-bg/90 pt-[var(--study-safe-area-top)] backdrop-blur-md">
        <div className={`${column} flex h-14 items-center gap-2`}>
          <button
            type="button"
            aria-label="بازگشت"
            onClick={goBack}
            className="press-96 -ms-2.5 grid size-10 shrink-0 place-items-center rounded-full"
          >
            <Icon name="back" size={20} />
          </button>
          <p className="truncate font-extrabold text-[15px]">{shown.short}</p>
        </div>
      </header>
      <main className={`${column} pt-3 pb-[calc(32px+var(--study-safe-area-bottom))]`}>
        <LegalDocumentView
          doc={shown}
          paths={legalDocumentPaths}
          LinkComponent={AppLink}
          sectionClassName="scroll-mt-20"
        />
      </main>
    </div>
  )
}

const AppLink = ({ href, ...props }: AnchorHTMLAttributes<HTMLAnchorElement>) => (
  <a {...props} href={href} onClick={openInApp} />
)
