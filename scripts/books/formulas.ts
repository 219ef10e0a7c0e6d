// Formulas are written in LaTeX between dollar signs, because the tutor and the quizzes show them so. The press knows
// the few commands that the books use.

const symbols: Record<string, string> = {
  times: ' × ',
  div: ' ÷ ',
  approx: ' ≈ ',
  Delta: 'Δ',
  Omega: 'Ω',
  Phi: 'Φ',
  mu: 'μ',
  rho: 'ρ',
  pi: 'π',
  kappa: 'κ',
  theta: 'θ',
  varepsilon: 'ε',
  sin: ' sin ',
  cos: ' cos ',
  log: 'log',
}

function toHtml(latex: string): string {
  const html = latex
    .replaceAll('-', '−')
    .replaceAll('\\,', ' ')
    .replace(/\\([a-zA-Z]+)(?: (?!=))?/g, (command, name: string) => symbols[name] ?? command)
    .replace(/\^(?:\{([^{}]*)\}|(\w))/g, '<sup>$1$2</sup>')
    .replace(/_(?:\{([^{}]*)\}|(\w))/g, '<sub>$1$2</sub>')
    .replace(/\\mathrm\{([^{}]*)\}/g, '$1')
    .replace(/\\sqrt\{([^{}]*)\}/g, '√<span class="radicand">$1</span>')
    .replace(/\\frac\{([^{}]*)\}\{([^{}]*)\}/g, '<span class="fraction"><span>$1</span><span>$2</span></span>')
  if (/[\\{}]/.test(html)) throw new Error(`The press cannot set the formula ${latex}`)
  return html
}

export const setFormulas = (text: string) =>
  text.replace(/\$([^$]+)\$/g, (_, latex: string) => `<bdi class="math" dir="ltr">${toHtml(latex)}</bdi>`)
