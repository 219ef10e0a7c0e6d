import type { ExamProgram } from './data/examRecords'
import { ExamLogo, type ExamLogoProps } from './ExamLogo'

type ProgramLogoProps = Pick<ExamLogoProps, 'size' | 'round' | 'quiet'> & { program: ExamProgram }

/** The organiser's logo, or for an own exam the icon of its kind. */
export const ProgramLogo = ({ program: { provider, logo, color, custom, kind }, ...look }: ProgramLogoProps) => (
  <ExamLogo name={provider} logo={logo} color={color} kind={custom ? kind : null} {...look} />
)
