import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { DuelCodeBoxes } from './DuelCodeBoxes'
import { useDuelCode } from './useDuelCode'

/** The student's duel code, with a button that sends it to a friend. */
export function DuelLinkShare() {
  const { code, ready, copy, share } = useDuelCode()
  return (
    <div dir="rtl" className="flex flex-col gap-3">
      <DuelCodeBoxes code={code} onCopy={copy} />
      <Button block variant="tonal" icon={<Icon name="share" size={17} />} disabled={!ready} onClick={share}>
        لینک دوئل رو برای دوستت بفرست
      </Button>
    </div>
  )
}
