import type { AnchorHTMLAttributes, ComponentType } from 'react'
import type { LegalDocumentId, LegalDocumentPaths, LegalLinkPart, LegalText } from './legalDocument'

export interface LegalLinkProps {
  /** The document that is shown. */
  current: LegalDocumentId
  paths: LegalDocumentPaths
  /** Draws the links to the app's own pages. */
  LinkComponent: ComponentType<AnchorHTMLAttributes<HTMLAnchorElement>> | 'a'
}

export function LegalInlineText({ text, ...links }: LegalLinkProps & { text: LegalText }) {
  if (typeof text === 'string') return text
  return text.map(part =>
    typeof part === 'string' ? part : <LegalInlineLink key={part.text} part={part} {...links} />,
  )
}

const look =
  'font-bold text-brand-text underline decoration-1 underline-offset-4 [text-decoration-skip-ink:none] hover:decoration-2'

function LegalInlineLink({ part, current, paths, LinkComponent }: LegalLinkProps & { part: LegalLinkPart }) {
  const text = <bdi>{part.text}</bdi>
  if ('href' in part) {
    return (
      <a href={part.href} {...outsideLink(part.href)} className={look}>
        {text}
      </a>
    )
  }
  const fragment = part.anchor ? `#${part.anchor}` : ''
  if (part.doc === current) {
    return (
      <a href={fragment || '#top'} className={look}>
        {text}
      </a>
    )
  }
  return (
    <LinkComponent href={paths[part.doc] + fragment} className={look}>
      {text}
    </LinkComponent>
  )
}

/** Web addresses open in a new tab. Others, such as `mailto:`, belong to another app. */
export const outsideLink = (href: string) =>
  /^https?:/.test(href) ? { target: '_blank', rel: 'noopener noreferrer' } : undefined
