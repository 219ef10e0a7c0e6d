import { useId } from 'react'
import css from './scene.module.css'

const bowLoop = 'M100 70C95 59 89 52 82 51 72 50 64 55 65 62 66 70 82 70 100 70Z'

export function GiftBoxHero({ open, size }: { open: boolean; size: number }) {
  const paint = useId()
  return (
    <>
      <svg viewBox="0 0 200 200" width={size} height={size} className={css.layer} aria-hidden>
        <linearGradient id={paint} x2="0" y2="1">
          <stop stopColor="#B8F03C" />
          <stop offset="1" stopColor="#86C21A" />
        </linearGradient>
        <rect x="44" y="92" width="112" height="88" rx="12" fill={`url(#${paint})`} />
        <rect x="92" y="92" width="16" height="88" fill="#FF8A3D" />
        <path d="M44.2 102A12 12 0 0 1 56 92h88a12 12 0 0 1 11.8 10Z" opacity=".12" />
      </svg>
      <div className={css.lid} data-open={open || undefined}>
        <svg viewBox="0 0 200 200" width={size} height={size} fill="#FF8A3D" aria-hidden>
          <g stroke="#D96A22" strokeWidth="2" strokeLinejoin="round">
            <path d={bowLoop} />
            <path d={bowLoop} transform="matrix(-1 0 0 1 200 0)" />
          </g>
          <rect x="36" y="70" width="128" height="28" rx="9" fill="#B8F03C" />
          <rect x="92" y="70" width="16" height="28" />
        </svg>
      </div>
    </>
  )
}
