import { type ReactNode, useState } from 'react'
import css from './TimerDial.module.css'

/** The line under the time; a new one rises while the old one leaves. */
export function DialStatus({ text, icon }: { text: string; icon?: ReactNode }) {
  const [shown, setShown] = useState<{ text: string; icon: ReactNode; left: ReactNode }>({ text, icon, left: null })
  if (shown.text !== text) {
    setShown({
      text,
      icon,
      left: <Line key={shown.text} text={shown.text} icon={shown.icon} className={css.leaving} />,
    })
  }
  return (
    <div className={css.status}>
      {shown.left}
      <Line key={`${text} `} text={text} icon={icon} className={shown.left ? css.rising : undefined} />
    </div>
  )
}

const Line = ({ text, icon, className }: { text: string; icon: ReactNode; className?: string }) => (
  <div className={className} aria-hidden={className === css.leaving || undefined}>
    {icon}
    <span className="label-middle">{text}</span>
  </div>
)
