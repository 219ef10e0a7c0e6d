/*
 * Turns the ids of the path into their names and lists them in a card. The card depends on the
 * grade alone: it enters when one is chosen and leaves when it is gone.
 */
import { AnimatePresence, m } from '@/ui/motion/m'
import { fadeUp } from '@/ui/motion/presets'
import { Card } from '@/ui/surfaces/Card'
import type { OnboardingCatalog } from '../catalog'
import { type EducationPath, findGroup, findLevel } from '../educationPath'
import { findBranch, findMajor } from '../majors'

/** The whole path, once the grade is chosen. */
export function PathSummary({ catalog, draft }: { catalog: OnboardingCatalog; draft: EducationPath }) {
  const level = findLevel(catalog, draft.levelId)
  // Searched only within the chosen level, so a grade id from another level finds nothing and the
  // card stays away.
  const grade = level?.grades.find(grade => grade.id === draft.gradeId)
  const { field, group } = findGroup(catalog, draft)
  // The order here is the order on the card. Parts without a name are skipped: a major directly
  // under its branch shows no rows for field and group.
  const parts: [string, string | undefined][] = [
    ['دوره', level?.label],
    ['شاخه', findBranch(catalog, draft.branchId)?.display_name],
    ['زمینه', field?.display_name],
    ['گروه', group?.display_name],
    ['رشته', findMajor(catalog, draft.majorId)?.display_name],
    ['پایه', grade?.display_name],
  ]
  // With initial off, a card that is there at the first render stands still; one that appears
  // later fades in.
  return (
    <AnimatePresence initial={false}>
      {grade && (
        <m.div variants={fadeUp} initial="hidden" animate="show" exit="hidden">
          <Card className="flex flex-col gap-2.5 p-4">
            <h2 className="text-[14px] font-extrabold">مسیرت این شد</h2>
            <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1.5 text-[13.5px] leading-6">
              {parts.map(
                ([term, value]) =>
                  value && (
                    <div key={term} className="contents">
                      <dt className="text-faint">{term}</dt>
                      <dd className="font-bold">{value}</dd>
                    </div>
                  ),
              )}
            </dl>
          </Card>
        </m.div>
      )}
    </AnimatePresence>
  )
}
