/*
 * Holds the title and description of each path question, and builds a closer description for
 * majors that belong to a group.
 */
import type { OnboardingCatalog } from '../catalog'
import { bareGroupName, type EducationPath, findGroup, type PathStep } from '../educationPath'

/**
 * The Record type makes the compiler ask for texts when a path step is added.
 */
export const pathStepTexts: Record<PathStep, { title: string; description: string }> = {
  level: { title: 'الان کدوم دوره‌ای؟', description: 'چند تا سؤال کوتاه، بعد می‌رسیم به کتاب‌های خودت.' },
  branch: { title: 'کدوم شاخه‌ای؟', description: 'هرکدوم رو بزنی، بقیهٔ سؤال‌ها رو برات می‌چینیم.' },
  fieldGroup: { title: 'زمینه و گروهت؟', description: 'زمینه‌ات رو بزن؛ گروه‌هاش همین زیر باز می‌شن.' },
  major: { title: 'رشته‌ات کدومه؟', description: 'یکی رو بزن تا بریم سراغ پایه.' },
  grade: { title: 'آخریش: پایه‌ات؟', description: 'زیر هر پایه نوشتیم چندتا کتابش توی ولمور آماده‌ست.' },
}

/** For the majors of a group, the text names the group. */
export function describePathStep(step: PathStep, catalog: OnboardingCatalog | null, path: EducationPath) {
  // Stays undefined for other steps, before the catalog has come, and for majors without a group;
  // the fixed description is used then.
  const group = step === 'major' && catalog ? findGroup(catalog, path).group : undefined
  return group ? `از رشته‌های «${bareGroupName(group.display_name)}» یکی رو بزن.` : pathStepTexts[step].description
}
