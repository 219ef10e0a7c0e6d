import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'

export const BooksComingNotice = ({ gradeLabel }: { gradeLabel: string }) => (
  <Card pad="lg" className="flex items-center gap-3">
    <span className="grid size-11 shrink-0 place-items-center rounded-[14px] bg-info-quiet text-info">
      <Icon name="book" size={21} />
    </span>
    <p className="flex min-w-0 flex-col gap-1">
      <b className="text-[14px] leading-6 font-extrabold">
        کتاب‌های پایهٔ {gradeLabel} که آماده بشه، خودش میاد توی کتابخونه‌ات
      </b>
      <span className="text-[12.5px] leading-5 text-faint">لازم نیست دنبالش بگردی؛ اول کتابخونه‌ات می‌بینیشون.</span>
    </p>
  </Card>
)
