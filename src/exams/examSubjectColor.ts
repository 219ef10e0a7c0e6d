import { createContext, useContext } from 'react'

const examSubjectPalette = ['#7cc63a', '#ff8a3d', '#4aa3ff', '#a77bff', '#f2b630', '#ff5f7e', '#2ec4b6']

/** Numbers, brackets and spaces are ignored, so that all books of a subject get the same colour. */
export function hashedSubjectColor(subject: string) {
  let hash = 0
  for (const letter of subject.replace(/[\s\u200c۰-۹0-9()]/g, '')) hash = (31 * hash + letter.charCodeAt(0)) >>> 0
  return examSubjectPalette[hash % examSubjectPalette.length]!
}

/** The planner provides its own function, so that an exam's subjects match the colours of their tasks. */
export const ExamSubjectColorProvider =
  createContext<(subject: string, bookName?: string | null) => string>(hashedSubjectColor)

export const useExamSubjectColor = () => useContext(ExamSubjectColorProvider)
