import { useState } from 'react'
import { describeAuthError } from '@/auth/authApi'
import { RequireSignIn } from '@/auth/session/guards'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { useSession } from '@/auth/session/sessionQuery'
import { goBack } from '@/core/history/router'
import { EducationPathEditor } from '@/onboarding/editor/EducationPathEditor'
import type { EducationPath } from '@/onboarding/educationPath'
import { useMounted } from '@/ui/activity/useMounted'
import { showToast } from '@/ui/toast/toast'
import { useProfileSave } from '../useProfileSave'

/** Where the student changes grade and major, by which the app picks books and the tutor its answers. */
export const EducationPage = () => (
  <RequireSignIn>
    <Education />
  </RequireSignIn>
)

function Education() {
  const user = useSession().data?.user
  const save = useProfileSave()
  const [isSaving, setIsSaving] = useState(false)
  const mounted = useMounted()
  if (!user) return <PageSpinner />

  const savePath = async ({ gradeId, majorId }: EducationPath) => {
    if (gradeId === null) return
    setIsSaving(true)
    try {
      await save({ education: { stage: 'school', grade_id: gradeId, major_id: majorId } })
    } catch (failure) {
      showToast.error(describeAuthError(failure))
      return setIsSaving(false)
    }
    showToast.success('مسیر تحصیلیت ذخیره شد')
    // The student may have left this page already, and would lose another one.
    if (mounted.current) goBack()
  }

  return (
    <EducationPathEditor
      gradeId={user.grade_id}
      majorId={user.major_id}
      saving={isSaving}
      onSave={savePath}
      onExit={goBack}
    />
  )
}
