import type { ReactNode } from 'react'

interface EmptyStateProps {
  visual?: ReactNode
  title: ReactNode
  body: ReactNode
  action?: ReactNode
}

export function EmptyState({ visual, title, body, action }: EmptyStateProps) {
  return (
    <div className="flex flex-col items-center px-6 py-10 text-center">
      {visual && <div className="mb-4">{visual}</div>}
      <h2 className="font-black text-[16px] text-ink">{title}</h2>
      <p className="mt-1.5 max-w-[260px] text-pretty text-[12.5px] text-mut leading-[1.9]">{body}</p>
      {action && <div className="mt-4">{action}</div>}
    </div>
  )
}
