import { SparkIcon } from '@/ui/brand/SparkIcon'
import css from './scene.module.css'

const sparkles = [
  { left: '8%', top: '16%', size: 14, delayMs: 0 },
  { left: '34%', top: '10%', size: 12, delayMs: 600 },
  { left: '86%', top: '20%', size: 18, delayMs: 1200 },
  { left: '80%', top: '56%', size: 12, delayMs: 1800 },
]

/** The page's sky is `dense` and twinkles. A card gets two sparkles that stand still. */
export function GiftSparkles({ dense = false }: { dense?: boolean }) {
  return (
    <span aria-hidden className="pointer-events-none absolute inset-0 overflow-clip">
      {(dense ? sparkles : sparkles.slice(0, 2)).map(({ left, top, size, delayMs }) => (
        <span
          key={left}
          className={dense ? css.twinkle : undefined}
          style={{ position: 'absolute', left, top, animationDelay: `${delayMs}ms` }}
        >
          <SparkIcon size={size} color="#B8F03C" />
        </span>
      ))}
    </span>
  )
}
