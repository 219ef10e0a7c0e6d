import type { BaleDelivery } from '../authRecords'
import { BaleLinkRow, baleRow } from './BaleLinkRow'
import { BaleMark } from './BaleMark'
import { Reveal } from './Reveal'

interface BaleDeliveryNoticeProps {
  delivery: BaleDelivery | null
  loginUrl: string | null
}

/** Tells where else the code can be found. */
export function BaleDeliveryNotice({ delivery, loginUrl }: BaleDeliveryNoticeProps) {
  if (delivery === 'sent') {
    const lines = <Lines title="کد توی بله هم اومد" hint="پیامک دیر کرد؟ بله رو چک کن" />
    return (
      <Reveal>
        {loginUrl ? (
          <BaleLinkRow url={loginUrl}>{lines}</BaleLinkRow>
        ) : (
          <div role="status" className={baleRow}>
            <BaleMark size={30} />
            {lines}
          </div>
        )}
      </Reveal>
    )
  }
  if (delivery !== 'link_required' || !loginUrl) return null
  return (
    <Reveal>
      <BaleLinkRow url={loginUrl}>
        <Lines title="کد نیومد؟ از بله بگیر" hint="اگه شماره خواست، همینو بفرست" />
      </BaleLinkRow>
    </Reveal>
  )
}

const Lines = ({ title, hint }: { title: string; hint: string }) => (
  <span className="flex min-w-0 flex-1 flex-col">
    <span className="truncate text-[13.5px] leading-6 font-extrabold">{title}</span>
    <span className="truncate text-[12px] leading-5 text-mut">{hint}</span>
  </span>
)
