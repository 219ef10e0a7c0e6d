import { joinParts } from '@/core/format/lines'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import type { OnboardingCatalog } from '../catalog'
import { type EducationPath, findLevel } from '../educationPath'
import { findBranch, findMajor } from '../majors'

interface PathCardProps {
  catalog: OnboardingCatalog
  path: EducationPath
  onChange: () => void
}

/** The chosen grade in two lines. */
export function PathCard({ catalog, path, onChange }: PathCardProps) {
  const level = findLevel(catalog, path.levelId)
  const grade = level?.grades.find(grade => grade.id === path.gradeId)?.display_name
  const major = findMajor(catalog, path.majorId)?.display_name
  return (
    <Card className="mb-1.5 flex items-center gap-3 text-start">
      <span className="grid size-11 shrink-0 place-items-center rounded-[14px] bg-brand-quiet text-brand-text">
        <Icon name="cap" size={22} />
      </span>
      <p className="flex min-w-0 flex-1 flex-col">
        <b className="text-[15px] leading-6 font-extrabold">
          {joinParts([level?.needsMajor ? grade : `پایهٔ ${grade}`, major], ' • ')}
        </b>
        <span className="text-[12.5px] leading-5 text-faint">
          {findBranch(catalog, path.branchId)?.display_name ?? level?.label}
        </span>
      </p>
      <Button variant="secondary" size="sm" icon={<Icon name="edit" size={15} />} onClick={onChange}>
        تغییر
      </Button>
    </Card>
  )
}
