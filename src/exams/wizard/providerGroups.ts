import type { ExamProgram } from '../data/examRecords'

/** An organiser with its programmes. */
export interface ProviderGroup {
  name: string
  logo: string | null
  color: string | null
  programs: ExamProgram[]
  fits: boolean
  /** How many of its programmes the student follows already. */
  taken: number
  order: number
}

const { compare } = new Intl.Collator('fa')

/** Returns the organisers whose programmes suit the student first. */
export function groupProgramsByProvider(programs: readonly ExamProgram[], taken: ReadonlySet<string>): ProviderGroup[] {
  const byName = new Map<string, ExamProgram[]>()
  for (const program of programs) byName.set(program.provider, [...(byName.get(program.provider) ?? []), program])
  return [...byName]
    .map(([name, offered]) => ({
      name,
      logo: offered.find(({ logo }) => logo)?.logo ?? null,
      color: offered.find(({ color }) => color)?.color ?? null,
      programs: offered,
      fits: offered.some(({ fits }) => fits),
      taken: offered.filter(({ id }) => taken.has(id)).length,
      order: offered[0]!.provider_order,
    }))
    .sort((a, b) => Number(b.fits) - Number(a.fits) || a.order - b.order || compare(a.name, b.name))
}

export const programOrder = (a: ExamProgram, b: ExamProgram) => a.sort_order - b.sort_order || compare(a.title, b.title)
