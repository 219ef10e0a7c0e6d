import { type ReactNode, useEffect, useRef, useState } from 'react'

interface ProgressRingProps {
  /** From 0 to 1. */
  value: number
  size?: number
  stroke?: number
  color?: string
  track?: string
  /** Drawn in the centre. */
  children?: ReactNode
}

export function ProgressRing({
  value,
  size = 44,
  stroke = 4,
  color = 'var(--vm-brand-mark)',
  track = 'var(--vm-hover)',
  children,
}: ProgressRingProps) {
  const arc = useRef<SVGCircleElement>(null)
  const [grown, setGrown] = useState(false)

  // The arc starts empty; the browser must have seen it so, or there is nothing to grow from.
  useEffect(() => {
    arc.current?.getBoundingClientRect()
    setGrown(true)
  }, [])

  const length = Math.PI * (size - stroke)
  const done = grown ? Math.min(1, Math.max(0, value)) : 0
  const circle = { cx: size / 2, cy: size / 2, r: (size - stroke) / 2, strokeWidth: stroke }
  return (
    <span className="relative inline-grid shrink-0 place-items-center" style={{ width: size, height: size }}>
      <svg aria-hidden className="absolute inset-0 -rotate-90" width={size} height={size} fill="none">
        <circle {...circle} stroke={track} />
        <circle
          ref={arc}
          {...circle}
          className="transition-[stroke-dashoffset] duration-600 ease-out motion-reduce:transition-none"
          stroke={color}
          // A round cap would show as a dot on an empty ring.
          strokeLinecap={done > 0 ? 'round' : 'butt'}
          strokeDasharray={length}
          strokeDashoffset={length * (1 - done)}
        />
      </svg>
      <span className="relative">{children}</span>
    </span>
  )
}
