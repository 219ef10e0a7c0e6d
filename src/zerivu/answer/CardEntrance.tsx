import { createContext, type ReactNode, useContext, useState } from 'react'
import css from './cardEntrance.module.css'

/** Tells a card whether it may play its entrance. Cards of a saved conversation simply stand there. */
export const cardEntranceContext = createContext<() => boolean>(() => false)

/** Stands around each card under an answer. Children marked `data-stagger` enter one after another. */
export function CardEntrance({ children }: { children: ReactNode }) {
  const mayEnter = useContext(cardEntranceContext)
  const [enters] = useState(mayEnter)
  return (
    <div className={css.card} data-enter={enters || undefined}>
      {children}
    </div>
  )
}
