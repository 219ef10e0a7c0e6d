import { Icon } from '@/ui/icons/Icon'
import { isHexColor } from '@/ui/theme/colors'
import { customExamKinds } from './data/examRecords'
import { defaultExamColor, examKindStyles } from './examLabels'

export interface ExamLogoProps {
  /** The organiser's name. Its first letter is shown when there is no logo. */
  name: string
  logo: string | null
  color: string | null
  size?: number
  round?: boolean
  quiet?: boolean
  /** It is given only for an own exam, which shows the icon of its kind. */
  kind?: string | null
}

export function ExamLogo({ name, logo, color, size = 44, round = false, quiet = false, kind = null }: ExamLogoProps) {
  const style = kind === null ? null : examKindStyles[customExamKinds.find(known => known === kind) ?? 'other']
  const tone = color ?? style?.color ?? defaultExamColor
  const ring = quiet ? '0 0 0 1px var(--vm-line-strong)' : `0 0 0 1.5px ${tone}`
  const tint = isHexColor(tone) ? `${tone}2e` : 'var(--vm-surf)'
  return (
    <span
      aria-hidden
      className="grid shrink-0 place-items-center overflow-hidden font-black leading-none"
      style={{
        width: size,
        height: size,
        borderRadius: round ? '50%' : Math.round(0.3 * size),
        background: style ? tint : '#fff',
        boxShadow: style || quiet ? ring : `${ring}, 0 8px 18px -10px ${tone}`,
        color: tone,
        fontSize: Math.round(0.42 * size),
      }}
    >
      {style ? (
        <Icon name={style.icon} size={Math.max(9, Math.round(0.52 * size))} strokeWidth={2.3} />
      ) : logo ? (
        <img
          src={logo}
          alt=""
          draggable={false}
          className="aspect-square object-contain"
          style={{ width: round ? '72%' : '82%' }}
        />
      ) : (
        [...name.trim()][0]
      )}
    </span>
  )
}
