import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Badge } from '@/ui/surfaces/Badge'

export const CounselPrice = ({ price }: { price: string }) => (
  <Badge icon={<VelmorIcon size={13} />} className="shrink-0">
    {price}
  </Badge>
)
