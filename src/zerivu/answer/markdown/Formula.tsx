import { memo, useEffect, useRef } from 'react'
import { typeset } from '../../math/typeset'
import css from './answer.module.css'
import { keepFormulaFitted } from './fitFormula'

const errorColor = 'var(--vm-mut)'

interface FormulaProps {
  tex: string
  display: boolean
}

/** A formula of an answer. Typesetting is slow, so it happens once for each formula. */
export const Formula = memo(({ tex, display }: FormulaProps) =>
  display ? <DisplayFormula tex={tex} /> : <Typeset html={typeset(tex, { errorColor })} className={css.inline} />,
)

const Typeset = ({ html, className }: { html: string; className?: string }) => (
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given.
  <span dir="ltr" className={className} dangerouslySetInnerHTML={{ __html: html }} />
)

function DisplayFormula({ tex }: { tex: string }) {
  const ref = useRef<HTMLSpanElement>(null)
  const html = typeset(tex, { display: true, errorColor })
  useEffect(() => keepFormulaFitted(ref.current!), [html])
  return (
    // biome-ignore lint/security/noDangerouslySetInnerHtml: the typesetter escapes what it is given.
    <span ref={ref} dir="ltr" className={css.display} dangerouslySetInnerHTML={{ __html: html }} />
  )
}
