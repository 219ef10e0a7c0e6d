import type { OnboardingCatalog } from '../catalog'
import type { EducationPath } from '../educationPath'

/** What every question of the education path is drawn from. */
export interface PathChoicesProps {
  catalog: OnboardingCatalog
  draft: EducationPath
  onChoose: (patch: Partial<EducationPath>) => void
}
