import { expect, it } from 'vitest'
import type { LegalDocument, LegalLinkPart, LegalText } from './legalDocument'
import { privacy } from './privacy'
import { terms } from './terms'

const documents = { privacy, terms }
const anchors = (doc: LegalDocument) => doc.sections.map(({ id }) => id)

function linksOf({ intro, sections }: LegalDocument) {
  const texts: LegalText[] = sections.flatMap(({ blocks }) =>
    blocks.flatMap(block => (typeof block === 'object' && 'list' in block ? block.list : [block])),
  )
  return [...intro, ...texts]
    .flatMap(text => (typeof text === 'string' ? [] : text))
    .filter(part => typeof part !== 'string') as LegalLinkPart[]
}

it('keeps the sections that other screens link to', () => {
  expect(anchors(privacy)).toEqual(expect.arrayContaining(['analytics', 'delete']))
  expect(anchors(terms)).toContain('invite')
})

it.each([privacy, terms])('links only to sections that exist: $id', doc => {
  expect(new Set(anchors(doc)).size).toBe(17)
  for (const link of linksOf(doc)) {
    if ('doc' in link && link.anchor) expect(anchors(documents[link.doc])).toContain(link.anchor)
  }
})
