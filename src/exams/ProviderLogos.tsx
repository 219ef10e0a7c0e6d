import type { ExamProgram } from './data/examRecords'
import { ExamLogo } from './ExamLogo'

/** Returns one programme for each organiser: its last one, in the place of its first one. */
export const oneProgramPerProvider = (programs: readonly ExamProgram[], most: number) =>
  [...new Map(programs.map(program => [program.provider, program])).values()].slice(0, most)

export const providerNames = (programs: readonly ExamProgram[]) => programs.map(({ provider }) => provider).join('، ')

interface ProviderLogosProps {
  programs: readonly ExamProgram[]
  size: number
  /** By how many px each logo lies under the one before it. */
  overlap: number
}

export const ProviderLogos = ({ programs, size, overlap }: ProviderLogosProps) => (
  <span aria-hidden className="isolate flex shrink-0">
    {programs.map(({ provider, logo, color }, index) => (
      <span key={provider} className="relative" style={{ zIndex: -index, marginInlineStart: index ? -overlap : 0 }}>
        <ExamLogo name={provider} logo={logo} color={color} size={size} round />
      </span>
    ))}
  </span>
)
