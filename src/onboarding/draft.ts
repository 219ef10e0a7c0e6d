import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { type EducationPath, emptyPath } from './educationPath'

/** What the student has entered so far. It survives a reload, and nothing of it is sent before the last step. */
export interface OnboardingDraft extends EducationPath {
  firstName: string
  lastName: string
  gender: 'girl' | 'boy' | null
  /** Where the student wanted to go. */
  returnTo: string
}

interface DraftStore extends OnboardingDraft {
  set: (patch: Partial<OnboardingDraft>) => void
  reset: () => void
}

const emptyDraft: OnboardingDraft = { firstName: '', lastName: '', gender: null, returnTo: '/', ...emptyPath }

const chosenId = z.int().nullable().catch(null)
const storedSchema = z.object({
  state: z.object({
    firstName: z.string().catch(''),
    lastName: z.string().catch(''),
    gender: z.enum(['girl', 'boy']).nullable().catch(null),
    returnTo: z.string().catch('/'),
    levelId: chosenId,
    branchId: chosenId,
    fieldId: chosenId,
    groupId: chosenId,
    majorId: chosenId,
    gradeId: chosenId,
  }),
})

// All steps also work where the storage is full or switched off.
const windowStore = {
  getItem(key: string) {
    try {
      return storedSchema.parse(JSON.parse(sessionStorage.getItem(key)!))
    } catch {
      return null
    }
  },
  setItem(key: string, value: object) {
    try {
      sessionStorage.setItem(key, JSON.stringify(value))
    } catch {}
  },
  removeItem() {},
}

export const useOnboardingDraft = create<DraftStore>()(
  persist(
    set => ({
      ...emptyDraft,
      set: patch => set(patch),
      reset: () => set(emptyDraft),
    }),
    {
      name: 'velmor-onboarding',
      storage: windowStore,
      partialize: ({ set: _set, reset: _reset, ...draft }) => draft,
    },
  ),
)
