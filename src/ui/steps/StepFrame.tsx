import { type ReactNode, useContext } from 'react'
import { IconButton } from '../controls/IconButton'
import { Icon } from '../icons/Icon'
import { StepStageContext } from './StepStageContext'
import css from './stepFrame.module.css'

export interface StepFrameProps {
  title: ReactNode
  description?: ReactNode
  /** Without it there is no back button. */
  onBack?: () => void
  hero?: ReactNode
  crumbs?: ReactNode
  /** The footer sticks to the bottom of the screen. */
  footer?: ReactNode
  children: ReactNode
}

/** One step of sign-in, onboarding or an account page. Outside a StepStage it scrolls by itself. */
export function StepFrame(props: StepFrameProps) {
  if (useContext(StepStageContext)) return <StepColumn {...props} />
  return (
    <div className={css.page} dir="rtl">
      <div className={css.faintGlow} aria-hidden="true" />
      <StepColumn {...props} />
    </div>
  )
}

function StepColumn({ title, description, onBack, hero, crumbs, footer, children }: StepFrameProps) {
  return (
    <main className={css.column} data-hero={hero ? '' : undefined}>
      {onBack && (
        <IconButton label="بازگشت" size={44} className="self-start" onClick={onBack}>
          <Icon name="back" />
        </IconButton>
      )}
      <header className={css.heading}>
        {hero && <div className={css.hero}>{hero}</div>}
        {crumbs}
        <h1 className={css.title}>{title}</h1>
        {description && <div className={css.description}>{description}</div>}
      </header>
      <div className={css.content}>{children}</div>
      {footer && <footer className={css.footer}>{footer}</footer>}
    </main>
  )
}
