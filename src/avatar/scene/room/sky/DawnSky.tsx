import { styleVars } from '../../styleVars'
import { Bird, Cloud } from './drifters'

export function DawnSky() {
  return (
    <>
      <circle
        className="scene_pulse"
        style={styleVars({ d: '6s', lo: 0.35, hi: 0.55, s: 1.1 })}
        cx="50"
        cy="48"
        r="21"
        fill="#FFE9B0"
      />
      <circle cx="50" cy="48" r="9.6" fill="#FFE39A" />
      <Cloud at={[20, 16]} scale={1} opacity={0.9} drift={{ dx: '8px', d: '16s' }} />
      <Cloud at={[62, 28]} scale={0.8} opacity={0.65} drift={{ dx: '-7px', d: '21s', delay: '-4s' }} />
      <Bird at={[3, 21]} delay="0s" />
      <Bird at={[-7, 29]} delay="-6s" />
      <path d="M0 60C10 52 22 50 34 56C46 62 60 52 80 55V74H0Z" fill="#F2B3A0" />
      <path d="M0 68C14 62 26 60 42 65C56 69 68 62 80 63V74H0Z" fill="#E6978A" />
    </>
  )
}
