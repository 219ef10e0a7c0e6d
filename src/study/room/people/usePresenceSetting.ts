import { useState } from 'react'
import { showToast } from '@/ui/toast/toast'
import { setPresenceEnabled } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { sendPresence } from '../presence/shownToOthers'

const texts = {
  shown: { done: 'برگشتی به جمع مطالعه', later: 'وصل که شدی، برمی‌گردی به جمع' },
  hidden: { done: 'دیگه تو جمع مطالعه نمایش داده نمی‌شی', later: 'وصل که شدی، از جمع پنهان می‌شی' },
}

/** Saves whether the others see the student. `onDone` is called once the device has it, before the server does. */
export function usePresenceSetting() {
  const [isSaving, setSaving] = useState(false)

  async function save(enabled: boolean, onDone?: () => void) {
    setSaving(true)
    try {
      await setPresenceEnabled(enabled)
      onDone?.()
      const counts = await sendPresence(enabled)
      const { done, later } = texts[enabled ? 'shown' : 'hidden']
      // On a dead line the student may have changed their mind meanwhile.
      if (useStudyStore.getState().preferences.presence_enabled !== enabled) return
      if (counts) showToast.success(done)
      else showToast.info(later)
    } catch {
      showToast.error('ذخیره نشد؛ دوباره امتحان کن.')
    } finally {
      setSaving(false)
    }
  }
  return { isSaving, save }
}
