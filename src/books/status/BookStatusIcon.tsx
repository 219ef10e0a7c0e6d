import { Icon } from '@/ui/icons/Icon'
import type { BookLock } from './bookStatus'

const writtenLines = ['M8.5 12h7', 'M8.5 15.5h7', 'M8.5 8.5h3']

/** Turning arrows for a book that is being updated, a page that is being written for one in preparation. */
export function BookStatusIcon({ lock, size = 12 }: { lock: BookLock; size?: number }) {
  if (lock.status === 'updating') {
    return (
      <span className="vm-sweep inline-flex" style={{ animationDuration: '2.4s' }}>
        <Icon name="refresh" size={size} strokeWidth={2.4} />
      </span>
    )
  }
  return (
    <svg
      aria-hidden
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth="2.2"
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      <path d="M14 3H7.5A2.5 2.5 0 0 0 5 5.5v13A2.5 2.5 0 0 0 7.5 21h9a2.5 2.5 0 0 0 2.5-2.5V8ZV6a2 2 0 0 0 2 2h3" />
      {writtenLines.map((line, index) => (
        <path key={line} d={line} pathLength="1" className="vm-write" style={{ animationDelay: `${0.35 * index}s` }} />
      ))}
    </svg>
  )
}
