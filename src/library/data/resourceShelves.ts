import type { CatalogBook, CatalogResource } from './libraryRecords'

export interface ResourceShelf {
  key: string
  label: string
  icon: string
  tone: string
  resources: CatalogResource[]
}

/** The shelves of a book's page: the book's own categories, or two common ones. */
export function resourceCategoriesOf(book: CatalogBook | null | undefined): ResourceShelf[] {
  if (!book) return []
  const resources = book.resources.filter(resource => resource.role !== 'primary' && !resource.own)
  if (!book.categories.length) {
    const ofRoles = (...roles: string[]) => resources.filter(resource => roles.includes(resource.role))
    return [
      {
        key: 'notes',
        label: 'جزوه و خلاصه',
        icon: 'doc',
        tone: 'ember',
        resources: ofRoles('teacher_guide', 'supplement'),
      },
      { key: 'questions', label: 'سؤال و تمرین', icon: 'exam', tone: 'violet', resources: ofRoles('question_set') },
    ]
  }
  const shelves = [...book.categories]
    .sort((a, b) => a.sort_order - b.sort_order)
    .map(({ id, slug, label, icon, tone }) => ({
      key: slug,
      label,
      icon,
      tone,
      resources: resources.filter(resource => resource.category_id === id),
    }))
  const known = new Set(book.categories.map(category => category.id))
  const rest = resources.filter(resource => !resource.category_id || !known.has(resource.category_id))
  if (rest.length) shelves.push({ key: 'other', label: 'سایر', icon: 'doc', tone: 'gold', resources: rest })
  return shelves
}
