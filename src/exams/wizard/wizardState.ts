import { useState } from 'react'
import type { CustomExam, ExamProgram, MyExam } from '../data/examRecords'
import { isCustomExam } from '../followedExams'
import type { ProviderGroup } from './providerGroups'

export type ExamWizardMode =
  | { kind: 'add' }
  | { kind: 'edit'; exam: MyExam }
  /** A proposal that the student corrects before it is saved. */
  | { kind: 'custom'; draft: CustomExam }

export type WizardStep = 'provider' | 'program' | 'setup' | 'custom'

export interface WizardState {
  step: WizardStep
  provider: string | null
  programId: string | null
  /** Only the choices that were touched here. */
  picks: MyExam['picks']
  /** Undefined until it is touched. */
  target?: number | null
}

const blank: WizardState = { step: 'provider', provider: null, programId: null, picks: {} }

export function startOfWizard(mode: ExamWizardMode): WizardState {
  if (mode.kind === 'add') return blank
  if (mode.kind === 'custom' || isCustomExam(mode.exam)) return { ...blank, step: 'custom' }
  return { ...blank, step: 'setup', programId: mode.exam.program.id }
}

export const chooseProgram = (state: WizardState, programId: string): WizardState => ({
  ...blank,
  step: 'setup',
  provider: state.provider,
  programId,
})

/** An organiser with a single programme leads straight to its setup, unless the student follows it already. */
export function chooseProvider(state: WizardState, { name, programs, taken }: ProviderGroup): WizardState {
  const chosen: WizardState = { ...state, step: 'program', provider: name }
  return programs.length === 1 && !taken ? chooseProgram(chosen, programs[0]!.id) : chosen
}

/** Goes back past the list of programmes if there was nothing to choose from. */
export function stepBack(state: WizardState, programs: readonly ExamProgram[]): WizardState {
  const offered = programs.filter(({ provider }) => provider === state.provider)
  return { ...state, step: state.step === 'setup' && offered.length > 1 ? 'program' : 'provider' }
}

/** Begins again whenever `key` changes. */
export function useWizardState(key: string, mode: ExamWizardMode) {
  const [kept, keep] = useState(() => ({ key, state: startOfWizard(mode) }))
  const current = kept.key === key ? kept : { key, state: startOfWizard(mode) }
  if (current !== kept) keep(current)
  return [current.state, (state: WizardState) => keep({ key, state })] as const
}
