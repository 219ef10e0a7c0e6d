import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { m } from '@/ui/motion/m'
import type { SourceItem } from '../sources'
import { sourceLabel } from './sourceLabel'

const kinds = new Map<string, { icon: IconName; className: string }>([
  ['book', { icon: 'book', className: 'text-brand-text' }],
  ['handout', { icon: 'doc', className: 'text-ember-text' }],
  ['video', { icon: 'video', className: 'text-info' }],
])

const KindIcon = ({ kind }: { kind: string }) => {
  const look = kinds.get(kind)
  return look && <Icon name={look.icon} size={14} className={`shrink-0 ${look.className}`} />
}

interface SourcesListProps {
  sources: readonly SourceItem[]
  canOpen: (source: SourceItem) => boolean
  onOpen: (source: SourceItem) => void
}

/** The places that the answer was taken from. A tap opens the page. */
export function SourcesList({ sources, canOpen, onOpen }: SourcesListProps) {
  const [first] = sources
  if (!first) return null
  const isOneTitle = sources.every(({ title }) => title === first.title)
  const isMixed = sources.some(({ kind }) => kind !== first.kind)
  return (
    <section aria-label="منابع" className="grid grid-cols-1 gap-2.5">
      <div className="flex items-center gap-2 text-[12.5px] text-faint">
        <span className="font-extrabold">منابع</span>
        {isOneTitle && (
          <span className="flex min-w-0 items-center gap-1.5 text-mut">
            <KindIcon kind={first.kind} />
            <span className="truncate">{first.title}</span>
          </span>
        )}
        <span className="h-px min-w-4 flex-1 bg-line" />
      </div>
      <div className="flex flex-wrap gap-2">
        {sources.map((source, index) => (
          <m.button
            key={source.id}
            type="button"
            title={source.title}
            disabled={!canOpen(source)}
            onClick={() => onOpen(source)}
            initial={{ opacity: 0, y: 4 }}
            animate={{ opacity: 1, y: 0 }}
            transition={{ type: 'spring', stiffness: 420, damping: 26, delay: 0.05 * index }}
            className="flex h-9 max-w-full items-center gap-1.5 rounded-full bg-surf px-3.5 font-bold text-[12.5px] text-ink inset-ring inset-ring-line-strong enabled:hover:bg-raised enabled:active:bg-hover disabled:bg-transparent disabled:text-mut disabled:inset-ring-line"
          >
            {isMixed && <KindIcon kind={source.kind} />}
            <span className="label-middle truncate">{sourceLabel(source)}</span>
          </m.button>
        ))}
      </div>
    </section>
  )
}
