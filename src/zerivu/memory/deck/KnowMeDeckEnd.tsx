import { toPersianDigits } from '@/core/format/persian'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'

interface KnowMeDeckEndProps {
  answered: number
  /** There was nothing to ask. */
  empty: boolean
  onClose: () => void
}

export function KnowMeDeckEnd({ answered, empty, onClose }: KnowMeDeckEndProps) {
  const [title, line] = textsOf(answered, empty)
  return (
    <div className="flex flex-col items-center gap-3 py-6 text-center">
      <span className="grid size-18 place-items-center rounded-full bg-ember-quiet text-ember-text">
        <SparkIcon size={32} />
      </span>
      <h3 className="font-black text-[18px] text-ink">{title}</h3>
      <p className="max-w-72 text-[13.5px] text-mut leading-6">{line}</p>
      <Button className="mt-2 min-w-36" onClick={onClose}>
        باشه
      </Button>
    </div>
  )
}

function textsOf(answered: number, empty: boolean) {
  if (empty) {
    return ['فعلاً سؤالی ندارم', 'هرچی لازم بود رو می‌دونم. از گفتگوهامون هم کم‌کم بیشتر یاد می‌گیرم.']
  }
  return answered > 0
    ? ['مرسی! حالا بهتر می‌شناسمت', `${toPersianDigits(answered)} چیز تازه یادم موند. از جواب بعدیم فرقش رو می‌بینی.`]
    : ['باشه، هر وقت خواستی', 'سؤال‌ها همینجا می‌مونن؛ هر وقت حوصله داشتی بیا.']
}
