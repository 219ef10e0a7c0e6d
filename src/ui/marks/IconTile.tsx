import type { ReactNode } from 'react'

/** A square tile tinted in one accent colour, which is a six-digit hex colour. */
export function IconTile({
  children,
  color,
  size = 40,
  radius = Math.round(0.33 * size),
}: {
  children: ReactNode
  color: string
  size?: number
  radius?: number
}) {
  return (
    <span
      className="inline-flex shrink-0 items-center justify-center"
      style={{
        width: size,
        height: size,
        borderRadius: radius,
        background: `linear-gradient(145deg, ${color}40, ${color}14 70%)`,
        boxShadow: `inset 0 1px 0 rgb(255 255 255 / 12%), inset 0 0 0 1px ${color}33, 0 8px 16px -10px ${color}99`,
      }}
      aria-hidden
    >
      {children}
    </span>
  )
}
