export type LegalDocumentId = 'privacy' | 'terms'

export interface LegalDocument {
  id: LegalDocumentId
  title: string
  /** Stands in the page's bar. */
  short: string
  updated: string
  intro: LegalText[]
  sections: LegalSection[]
}

export interface LegalSection {
  /** The section's anchor. Other screens link to some of them, so they must not change. */
  id: string
  title: string
  blocks: (LegalText | { list: LegalText[] })[]
  /** True for the section that ends with the support channels. */
  contact?: boolean
}

/** A paragraph, or its pieces in order. */
export type LegalText = string | (string | LegalLinkPart)[]

/** A link to an outside address, or to a legal document and one of its sections. */
export type LegalLinkPart = { text: string; href: string } | { text: string; doc: LegalDocumentId; anchor?: string }

export type LegalDocumentPaths = Record<LegalDocumentId, string>

export const legalDocumentPaths: LegalDocumentPaths = { privacy: '/legal/privacy', terms: '/legal/terms' }

export const legalUpdatedDate = '۳ آبان ۱۴۰۵'
