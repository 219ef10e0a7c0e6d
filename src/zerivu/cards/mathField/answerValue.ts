const placeholders = /\\placeholder\s*(?:\[[^\]]*\])?\{[^{}]*\}/g
/** A template without anything in it. */
const structure = /\\(?:[dt]?frac|sqrt|left|right)(?![A-Za-z])|[\s{}()[\]|^_]/g

/** Returns the field's LaTeX between dollars, or an empty text while it holds nothing but empty places. */
export function latexToAnswer(latex: string) {
  const text = latex.replace(placeholders, '').trim()
  return text.replace(structure, '') && `$${text}$`
}

export const answerToLatex = (answer: string) => answer.replace(/^\$|\$$/g, '')
