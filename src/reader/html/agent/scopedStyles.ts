/** Returns the rules of a document's or a shadow root's style sheets. A sheet that can't be read is left out. */
export function rulesOf(owner: DocumentOrShadowRoot): CSSRule[] {
  return [...owner.styleSheets, ...(owner.adoptedStyleSheets ?? [])].flatMap(sheet => {
    try {
      return [...sheet.cssRules]
    } catch {
      return []
    }
  })
}

/** Rewrites a rule of a shadow root for the flat copy, in which that root's host carries its number as an attribute. */
export function scopeRule(rule: CSSRule, host: number): string {
  if (rule instanceof CSSStyleRule) return `${scopeSelectors(rule.selectorText, host)} { ${rule.style.cssText} }`
  if (!(rule instanceof CSSConditionRule)) return rule.cssText
  const prelude = rule.cssText.slice(0, rule.cssText.indexOf('{'))
  return `${prelude}{ ${Array.from(rule.cssRules, inner => scopeRule(inner, host)).join('\n')} }`
}

export function scopeSelectors(list: string, host: number) {
  const scope = `[data-velmor-host="${host}"]`
  return splitSelectors(list)
    .map(selector => {
      const flat = selector.replace(/::slotted\((.*)\)/, ` :is($1)[data-velmor-slot="${host}"]`)
      if (!flat.includes(':host')) return `${scope} ${flat}`
      return flat.replace(/:host\(((?:[^()]|\([^()]*\))*)\)/g, `${scope}:is($1)`).replaceAll(':host', scope)
    })
    .join(', ')
}

/** Splits only at the commas that stand outside brackets, so that `:is(a, b)` stays whole. */
function splitSelectors(list: string) {
  const selectors = ['']
  let depth = 0
  for (const character of list) {
    if ('(['.includes(character)) depth++
    if (')]'.includes(character)) depth--
    if (character === ',' && depth === 0) selectors.push('')
    else selectors[selectors.length - 1] += character
  }
  return selectors.map(selector => selector.trim())
}
