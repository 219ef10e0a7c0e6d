import { toPersianDigits } from '@/core/format/persian'
import { useLoginFlowStore } from './loginFlow'
import { groupMobileDigits } from './mobile/mobileNumber'

/** The number that is signing in, to be read within a sentence. */
export function FlowNumber() {
  const mobile = useLoginFlowStore(flow => flow.mobile) ?? ''
  return (
    <bdi dir="ltr" className="font-extrabold whitespace-nowrap text-ink">
      {toPersianDigits(groupMobileDigits(mobile))}
    </bdi>
  )
}
