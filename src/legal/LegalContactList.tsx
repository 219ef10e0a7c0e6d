import { supportChannels } from '@/core/brand'
import { outsideLink } from './LegalInlineText'

export const LegalContactList = () => (
  <dl className="rounded-vm-lg bg-surf px-4 shadow-vm-card">
    {supportChannels.map(channel => (
      <LegalContactRow key={channel.id} {...channel} />
    ))}
  </dl>
)

interface LegalContactRowProps {
  label: string
  value: string
  href?: string
  ltr: boolean
}

function LegalContactRow({ label, value, href, ltr }: LegalContactRowProps) {
  const text = <bdi dir={ltr ? 'ltr' : undefined}>{value}</bdi>
  return (
    <div className="flex flex-wrap items-baseline justify-between gap-x-4 gap-y-1 border-line border-b py-3.5 last:border-b-0">
      <dt className="text-[13px] text-faint">{label}</dt>
      <dd className="font-bold text-[14px]">
        {href ? (
          <a href={href} {...outsideLink(href)} className="text-brand-text">
            {text}
          </a>
        ) : (
          text
        )}
      </dd>
    </div>
  )
}
