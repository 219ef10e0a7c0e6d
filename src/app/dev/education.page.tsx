/*
 * Hosts the editor for a fixed grade and major and stands in for saving: the flag goes up at once,
 * then a timer lowers it and shows the success toast.
 */
import { useState } from 'react'
import { EducationPathEditor } from '@/onboarding/editor/EducationPathEditor'
import { showToast } from '@/ui/toast/toast'

const student = { gradeId: 111, majorId: 311 }

/** The editor as its page hosts it; every save takes a second. */
export default function EducationPage() {
  const [saving, setSaving] = useState(false)
  const save = () => {
    setSaving(true)
    setTimeout(() => {
      setSaving(false)
      showToast.success('ذخیره شد')
    }, 1000)
  }
  return (
    <div className="relative h-dvh">
      <EducationPathEditor {...student} saving={saving} onSave={save} onExit={() => showToast('بازگشت')} />
    </div>
  )
}
