import { memo, useId } from 'react'
import { corePath, flamePath } from './flameArt'

/** `ember` is a day lit by study, `on-ember` the flame on an ember fill, `cold` an unlit day, `plain` the text's colour. */
type EmberTone = 'ember' | 'on-ember' | 'cold' | 'plain'

export const EmberFlame = memo(function EmberFlame({
  size = 16,
  tone = 'ember',
  className,
}: {
  size?: number
  tone?: EmberTone
  className?: string
}) {
  const gradient = `${useId()}ember`
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" className={className} aria-hidden>
      {tone === 'ember' && (
        <linearGradient id={gradient} x2="0" y2="1">
          <stop stopColor="#FFB45E" />
          <stop offset=".55" stopColor="#FF8A3D" />
          <stop offset="1" stopColor="#E8651C" />
        </linearGradient>
      )}
      <path
        d={flamePath}
        fill={tone === 'ember' ? `url(#${gradient})` : tone === 'on-ember' ? '#FFFFFF' : 'currentColor'}
        opacity={tone === 'cold' ? 0.55 : undefined}
      />
      {tone === 'ember' && <path d={corePath} fill="#FFE3A3" />}
      {tone === 'on-ember' && <path d={corePath} fill="#E8651C" />}
    </svg>
  )
})
