import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'

interface KnowMeFrameProps {
  label: string
  busy: boolean
  onClose: () => void
  children: ReactNode
}

export const KnowMeFrame = ({ label, busy, onClose, children }: KnowMeFrameProps) => (
  <section
    dir="rtl"
    aria-label={label}
    aria-busy={busy}
    className="relative isolate overflow-hidden rounded-vm-xl bg-surf p-4 text-start shadow-vm-card"
  >
    <span
      aria-hidden
      className="absolute inset-0 bg-[radial-gradient(70%_90%_at_100%_0%,rgb(184_240_60/12%),transparent)]"
    />
    <button
      type="button"
      aria-label="بستن"
      disabled={busy}
      onClick={onClose}
      className="absolute end-2 top-2 z-10 grid size-9 place-items-center rounded-full text-faint disabled:opacity-40"
    >
      <Icon name="x" size={15} strokeWidth={2.4} />
    </button>
    <div className="relative">{children}</div>
  </section>
)
