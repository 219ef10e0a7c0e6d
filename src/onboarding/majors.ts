/*
 * Looks up branches and majors in the school part of the catalog. Majors sit at two depths there,
 * so they are first flattened into one list that keeps the place of each, and both major lookups
 * search that list.
 */
import type { OnboardingBranch, OnboardingCatalog, OnboardingMajor } from './catalog'

export const findBranch = ({ school }: OnboardingCatalog, branchId: number | null): OnboardingBranch | undefined =>
  school.branches.find(branch => branch.id === branchId)

/**
 * A major directly under a branch gets null for field and group; one inside a group carries both
 * ids.
 */
const majorPlaces = ({ school }: OnboardingCatalog) =>
  school.branches.flatMap(({ id: branchId, majors, fields }) => [
    ...majors.map(major => ({ major, branchId, fieldId: null, groupId: null })),
    ...fields.flatMap(field =>
      field.groups.flatMap(group =>
        group.majors.map(major => ({ major, branchId, fieldId: field.id, groupId: group.id })),
      ),
    ),
  ])

export const findMajor = (catalog: OnboardingCatalog, majorId: number | null): OnboardingMajor | undefined =>
  majorPlaces(catalog).find(({ major }) => major.id === majorId)?.major

/**
 * The reverse way: from a major id to the choices above it, or null when the id is null or not in
 * the catalog.
 */
export function locateMajor(catalog: OnboardingCatalog, majorId: number | null) {
  const place = majorPlaces(catalog).find(({ major }) => major.id === majorId)
  if (!place) return null
  const { branchId, fieldId, groupId } = place
  return { branchId, fieldId, groupId }
}
