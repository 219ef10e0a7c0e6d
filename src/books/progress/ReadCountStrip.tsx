interface StripChapter {
  id: string
  pages: number
  levels: readonly number[]
}

const levelColors = ['transparent', 'var(--vm-strip-1)', 'var(--vm-strip-2)', 'var(--vm-strip-3)']

interface ReadCountStripProps {
  chapters: readonly StripChapter[]
  height?: number
  /** Sets the cells apart and shows unread ones too. */
  cells?: boolean
}

/** A book's chapters side by side, each as wide as it is long, in the colours of how often it was read. */
export function ReadCountStrip({ chapters, height = 10, cells = false }: ReadCountStripProps) {
  return (
    <div aria-hidden className="flex gap-1" style={{ height }}>
      {chapters.map(({ id, pages, levels }) => (
        <div
          key={id}
          className={cells ? 'flex min-w-0 gap-[3px]' : 'flex min-w-0 overflow-clip rounded-[4px] bg-sunk'}
          style={{ flex: `${Math.max(1, pages)} 1 0` }}
        >
          {levels.map((level, index) => (
            <span
              key={index}
              className={cells ? 'min-w-0 flex-1 rounded-[2px]' : 'min-w-0 flex-1'}
              style={{ background: cells && !level ? 'var(--vm-line)' : levelColors[level] }}
            />
          ))}
        </div>
      ))}
    </div>
  )
}
