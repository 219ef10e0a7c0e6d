import { styleVars } from '../../styleVars'
import { Bird, Cloud } from './drifters'

export function OceanSky() {
  return (
    <>
      <circle cx="58" cy="15" r="12" fill="#FFF3C4" fillOpacity="0.45" />
      <circle cx="58" cy="15" r="6.6" fill="#FFF3C4" />
      <Cloud at={[21, 13]} scale={0.9} opacity={0.85} drift={{ dx: '7px', d: '17s' }} />
      <rect y="47" width="80" height="27" fill="#3E97BA" />
      <path d="M0 47H80" stroke="#BFEAF4" strokeWidth="0.8" strokeOpacity="0.8" />
      <g className="scene_drift" style={styleVars({ dx: '8px', d: '13s' })}>
        <g className="scene_sway" style={styleVars({ a: '4deg', d: '3.4s' })} strokeLinejoin="round">
          <path d="M24 49V33.6" stroke="#8A6A52" strokeWidth="1" strokeLinecap="round" />
          <path d="M25.2 35C29.6 38.4 31.8 42.4 32.4 46.4H25.2Z" fill="#FF8A80" />
          <path d="M22.8 37.6C20 40.4 18.2 43.4 17.4 46.4H22.8Z" fill="#FFF3EC" />
          <path d="M15.6 48H32.8C31.8 51 30 52.4 27.6 52.4H20.4C18 52.4 16.4 51 15.6 48Z" fill="#F7F3EA" />
        </g>
      </g>
      <path
        className="scene_bob"
        style={styleVars({ dy: '1.6px', d: '4.6s' })}
        d="M-2 53.6C3 51.4 8 51.4 13 53.4C18 55.4 23 55.4 28 53.4C33 51.4 38 51.4 43 53.4C48 55.4 53 55.4 58 53.4C63 51.4 68 51.4 73 53.4C76 54.6 79 55 82 54.6V78H-2Z"
        fill="#5DB4D2"
        opacity="0.85"
      />
      <path
        className="scene_bob"
        style={styleVars({ dy: '-1.3px', d: '5.8s', delay: '-0.8s' })}
        d="M-2 62C4 64 9 64 15 62C21 60 27 60 33 62C39 64 45 64 51 62C57 60 63 60 69 62C74 63.6 78 63.8 82 62.8V78H-2Z"
        fill="#2F86AA"
      />
      <Bird at={[39, 27]} delay="-3s" />
    </>
  )
}
