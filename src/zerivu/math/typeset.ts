import katex from 'katex'
import 'katex/contrib/mhchem'
import 'katex/dist/katex.min.css'
import './math.css'

interface TypesetOptions {
  display?: boolean
  /** The colour of a formula, or of a command in it, that the typesetter doesn't know. */
  errorColor?: string
}

/**
 * The typesetter doesn't know how high Persian letters are, and would draw the line of a fraction through them. A bracket
 * that isn't seen keeps their room.
 */
const roomForPersian = { '\\text': '\\textnormal{\\vphantom{(}#1}' }

/** Turns TeX into markup. A formula that can't be read comes out as its source. */
export function typeset(tex: string, { display = false, errorColor = 'currentColor' }: TypesetOptions = {}) {
  const hasPersian = /[\u0600-\u06ff]/.test(tex)
  const render = () =>
    katex.renderToString(tex, {
      displayMode: display,
      errorColor,
      throwOnError: false,
      strict: false,
      macros: { '\\arraystretch': '1.45', ...(hasPersian && roomForPersian) },
    })
  return hasPersian ? withoutWarnings(render) : render()
}

/** The typesetter logs a warning for each letter that it can't measure, and each one would go into the next fault report. */
function withoutWarnings<Result>(run: () => Result) {
  const { warn } = console
  console.warn = () => {}
  try {
    return run()
  } finally {
    console.warn = warn
  }
}
