import { useState } from 'react'
import { z } from 'zod'
import { startForm, useKeptForm } from '@/study/planner/data/unsavedForms'
import type { FormPicks } from './formPicks'

const picksSchema: z.ZodType<FormPicks> = z.record(z.string(), z.array(z.string()))

/** The picks of a form. They outlive the page for as long as the form can be sent. */
export function useFormPicks(name: string, isOpen: boolean, opened: FormPicks) {
  const [started] = useState(() => startForm(name, picksSchema, opened))
  const [picks, setPicks] = useState(started.form)
  useKeptForm(started, isOpen ? picks : started.opened)
  return [picks, setPicks] as const
}
