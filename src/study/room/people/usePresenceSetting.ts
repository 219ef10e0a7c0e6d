import { useState } from 'react'
import { showToast } from '@/ui/toast/toast'
import { setPresenceEnabled } from '../../data/store/studyActions'

/** Saves whether the others see the student. */
export function usePresenceSetting() {
  const [isSaving, setSaving] = useState(false)

  async function save(enabled: boolean, doneText: string, onDone?: () => void) {
    setSaving(true)
    try {
      await setPresenceEnabled(enabled)
      showToast.success(doneText)
      onDone?.()
    } catch {
      showToast.error('ذخیره نشد؛ دوباره امتحان کن.')
    }
    setSaving(false)
  }
  return { isSaving, save }
}
