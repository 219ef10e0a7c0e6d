const commands =
  'frac dfrac tfrac text mathrm times cdot div sqrt pm approx neq leq le geq ge Delta alpha beta theta lambda mu pi rho ' +
  'sigma omega Omega circ rightarrow leftarrow rightleftharpoons to quad left right infty sum int lim log ln sin cos tan'

/** What gives a formula away: a known command, any command with an argument, a brace, a power or an index. */
const latexSign = new RegExp(
  String.raw`\\(?:${commands.replaceAll(' ', '|')}|,)(?![A-Za-z])|\\[A-Za-z]{2,} *\{|\\\{|[\^_]\{`,
)

/** Everything but Persian letters. Their digits belong to a formula, and so do the words within \text. */
const formulaRun = /(?:\\(?:text|mathrm)\{[^{}]*\}|[^\u0600-\u065F\u066E-\u06EF\u06FA-\u06FF$`|])+/g

/** Puts LaTeX that stands in Persian text without any delimiter between dollars. */
export function wrapBareLatex(piece: string) {
  if (piece.includes('$') || !latexSign.test(piece)) return piece
  return piece.replace(formulaRun, run => {
    if (!latexSign.test(run)) return run
    // A non-joiner belongs to the Persian word beside it, and the stars and signs to the Markdown around the formula.
    const [, before, tex, after] = /^((?:[\s:\u200c]|\*\*|==)*)(.*?)((?:[\s.:\u200c]|\*\*|==)*)$/s.exec(run)!
    return tex ? `${before}$${tex}$${after}` : run
  })
}

/** Persian texts write 0.5 as 0/5 and 3.05 as 3/05. Other slashes are fractions. */
export const repairSlashDecimals = (text: string) =>
  text.replace(/(?<![\d۰-۹.])([0۰])\/([\d۰-۹]+)/g, '$1.$2').replace(/(?<![\d۰-۹.])([\d۰-۹]+)\/([0۰][\d۰-۹]+)/g, '$1.$2')

/** Tells whether a formula is too long, or too high, for a line of text. */
export function isDisplaySized(formula: string) {
  const { length } = formula.replace(/\\(?:text|mathrm)\{[^{}]*\}/g, 'x').replace(/\s/g, '')
  return length > 34 || (length > 16 && /\\(?:[dt]?frac|sum|int|begin)(?![A-Za-z])/.test(formula))
}
