import { pullShelf, useShelfLoad, useShelfStore } from '@/books/store/shelf'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { useHandouts } from './handoutQueries'
import { useLibraryBooks } from './libraryQueries'

/**
 * Says which lists could neither be loaded nor read from the device. No screen may call them empty. They stay missing
 * while they are loaded again.
 */
export function useMissingBooks() {
  const catalogue = useLibraryBooks()
  const isShelfMissing = useShelfLoad() === 'missing'
  const hasShelf = useShelfStore(({ ids }) => ids.length > 0)
  const hasHandouts = useFeatureFlag('interactive_handouts')
  const handouts = useHandouts(hasHandouts)
  const areHandoutsMissing = hasHandouts && !handouts.data && handouts.errorUpdateCount > 0
  return {
    catalogue: catalogue.isMissing,
    /** It can't be told which books the student has. */
    ownBooks: isShelfMissing || (hasShelf && catalogue.isMissing),
    handouts: areHandoutsMissing,
    retry: () =>
      Promise.all([
        catalogue.isMissing && catalogue.refetch(),
        isShelfMissing && pullShelf(),
        areHandoutsMissing && handouts.refetch(),
      ]),
  }
}
