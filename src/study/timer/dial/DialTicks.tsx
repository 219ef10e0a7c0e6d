import { dial } from '../../shared/timerDialGeometry'
import css from './TimerDial.module.css'

const outerRadius = 108

const ticks = Array.from({ length: 60 }, (_, index) => {
  const isMajor = index % 5 === 0
  const angle = (index * Math.PI) / 30 - Math.PI / 2
  const point = (radius: number) =>
    `${(dial.center + radius * Math.cos(angle)).toFixed(2)} ${(dial.center + radius * Math.sin(angle)).toFixed(2)}`
  return { isMajor, path: `M${point(outerRadius)}L${point(outerRadius - (isMajor ? 9 : 5))}` }
})

/** Sixty ticks from the top; the first ones are lit. */
export function DialTicks({ lit }: { lit: number }) {
  return ticks.map(({ isMajor, path }, index) => (
    <path
      key={path}
      d={path}
      className={css.tick}
      data-major={isMajor || undefined}
      data-lit={index < lit || undefined}
    />
  ))
}
