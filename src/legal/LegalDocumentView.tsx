import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { LegalContactList } from './LegalContactList'
import { LegalInlineText, type LegalLinkProps } from './LegalInlineText'
import type { LegalDocument, LegalSection } from './legalDocument'

interface LegalDocumentViewProps {
  doc: LegalDocument
  paths: LegalLinkProps['paths']
  LinkComponent?: LegalLinkProps['LinkComponent']
  sectionClassName?: string
  className?: string
}

export function LegalDocumentView({
  doc,
  paths,
  LinkComponent = 'a',
  sectionClassName,
  className,
}: LegalDocumentViewProps) {
  const links = { current: doc.id, paths, LinkComponent }
  return (
    <article
      id="top"
      dir="rtl"
      className={mergeClassNames('flex flex-col gap-7 text-[14.5px] text-mut leading-[1.95]', className)}
    >
      <header className="flex flex-col gap-3">
        <h1 className="font-extrabold text-[26px] text-ink leading-snug medium:text-[32px]">{doc.title}</h1>
        <p className="text-[12.5px] text-faint">آخرین به‌روزرسانی: {doc.updated}</p>
        {doc.intro.map((text, place) => (
          <p key={place}>
            <LegalInlineText text={text} {...links} />
          </p>
        ))}
      </header>
      <Contents sections={doc.sections} />
      {doc.sections.map((section, place) => (
        <section
          key={section.id}
          id={section.id}
          aria-labelledby={`${section.id}-title`}
          className={mergeClassNames('flex flex-col gap-3', sectionClassName)}
        >
          <h2 id={`${section.id}-title`} className="font-extrabold text-[17px] text-ink leading-relaxed">
            <span className="text-brand-text">{toPersianDigits(place + 1)}.</span> {section.title}
          </h2>
          {section.blocks.map((block, blockPlace) =>
            typeof block === 'object' && 'list' in block ? (
              <ul key={blockPlace} className="flex list-disc flex-col gap-1.5 ps-5 marker:text-faint">
                {block.list.map((text, itemPlace) => (
                  <li key={itemPlace}>
                    <LegalInlineText text={text} {...links} />
                  </li>
                ))}
              </ul>
            ) : (
              <p key={blockPlace}>
                <LegalInlineText text={block} {...links} />
              </p>
            ),
          )}
          {section.contact && <LegalContactList />}
        </section>
      ))}
    </article>
  )
}

const Contents = ({ sections }: { sections: LegalSection[] }) => (
  <nav aria-label="فهرست" className="rounded-vm-lg bg-sunk p-4">
    <h2 className="mb-2 font-extrabold text-[14px] text-ink">فهرست</h2>
    <ol className="gap-x-6 medium:columns-2">
      {sections.map(({ id, title }, place) => (
        <li key={id} className="break-inside-avoid">
          <a href={`#${id}`} className="block py-1.5 text-[13px] text-mut leading-relaxed hover:text-ink">
            {toPersianDigits(place + 1)}. {title}
          </a>
        </li>
      ))}
    </ol>
  </nav>
)
