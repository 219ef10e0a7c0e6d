import type { AvatarConfig } from '../../data/avatar'
import type { RoomPalette } from '../roomPalette'
import { styleVars } from '../styleVars'
import { LibraryShelfView } from './LibraryShelfView'
import type { Rectangle } from './SceneDefs'
import { SkyView } from './SkyView'

type WindowViewProps = {
  avatar: AvatarConfig
  theme: RoomPalette
  uid: string
  glass: Rectangle
  /** Something stands on the sill, so there is one even without a window. */
  ledge?: boolean
}

export function WindowView({ avatar, theme, uid, glass, ledge = false }: WindowViewProps) {
  if (!avatar.window) return ledge && <Sill glass={glass} color={theme.sill} />
  const { x, y, w, h } = glass
  if (!theme.sky) {
    return (
      <>
        <g transform={`translate(${x - 5} ${y - 5}) scale(${(w + 10) / 90} ${(h + 10) / 84})`}>
          <LibraryShelfView avatar={avatar} theme={theme} />
        </g>
        <Sill glass={glass} color={theme.sill} />
      </>
    )
  }
  const fill = Math.max(w / 80, h / 74)
  return (
    <>
      <rect x={x - 5} y={y - 5} width={w + 10} height={h + 10} rx="12" fill={theme.frame} />
      <g clipPath={`url(#${uid}-glass)`}>
        <g transform={`translate(${x + (w - 80 * fill) / 2} ${y + (h - 74 * fill) / 2}) scale(${fill})`}>
          <SkyView avatar={avatar} uid={uid} />
        </g>
      </g>
      <path d={`M${x + w / 2} ${y}v${h}M${x} ${y + h / 2}h${w}`} stroke={theme.frame} strokeWidth="3" />
      <Sill glass={glass} color={theme.sill} />
      <g fill={theme.rod}>
        <rect x={x - 30} y={y - 10.1} width={w + 60} height="2.2" rx="1.1" />
        <circle cx={x - 30} cy={y - 9} r="2.4" />
        <circle cx={x + w + 30} cy={y - 9} r="2.4" />
      </g>
      <g transform={`translate(${x - 26} ${y - 9}) scale(1 ${(h + 16) / 90})`}>
        <Curtain theme={theme} timing={{ d: '7s' }} />
      </g>
      <g transform={`translate(${x + w + 26} ${y - 9}) scale(-1 ${(h + 16) / 90})`}>
        <Curtain theme={theme} timing={{ d: '7.8s', delay: '-2s' }} />
      </g>
    </>
  )
}

function Sill({ glass: { x, y, w, h }, color }: { glass: Rectangle; color: string }) {
  return (
    <>
      <rect x={x - 7} y={y + h + 5.5} width={w + 14} height="2.6" fillOpacity="0.15" />
      <rect x={x - 11} y={y + h} width={w + 22} height="5.5" rx="2.4" fill={color} />
    </>
  )
}

/** The left one, in a box of 28 by 90. */
function Curtain({ theme, timing }: { theme: RoomPalette; timing: Record<string, string> }) {
  return (
    <g className="scene_sway scene_lv" style={styleVars({ a: '0.9deg', oy: '0%', ...timing })}>
      <path
        d="M1 0H27C28 22 26 42 19 58C15.6 66 14.6 76 16 88C12 90.4 5 90.4 1 88.6C3 60 2.6 28 1 0Z"
        fill={theme.curtain}
      />
      <path
        d="M18.6 1C19.4 22 17 42 11.6 58M9.4 1C10.2 24 9.4 44 7 62C6 70 6 80 6.6 88"
        fill="none"
        stroke={theme.curtainFold}
        strokeWidth="1.2"
        strokeLinecap="round"
        strokeOpacity="0.8"
      />
      <path d="M4.4 61.6C8.8 63.6 13.4 63 17.4 60.4" fill="none" stroke={theme.curtainFold} strokeWidth="2.6" />
    </g>
  )
}
