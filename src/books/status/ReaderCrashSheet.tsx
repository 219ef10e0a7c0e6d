import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { CoverNotice, NoticeBox } from './CoverNotice'
import { useReaderLightStore } from './readerCrash'

const readerCrashTexts = {
  first: {
    title: 'گوشی، ولمور را وسط کتاب بست',
    body: 'معمولاً یعنی حافظهٔ گوشی پر بوده. از این به بعد کتاب‌ها را سبک‌تر باز می‌کنیم تا حافظهٔ کمتری بگیرند.',
    tips: ['اگر باز هم بسته شد، برنامه‌ها و تب‌های باز دیگر را ببند و دوباره امتحان کن.'],
  },
  repeated: {
    title: 'کتاب باز هم بسته شد',
    body: 'حتی کتاب سبک هم برای حافظهٔ الان گوشی زیاد بود. این دو کار معمولاً درستش می‌کند:',
    tips: ['برنامه‌ها و تب‌های باز دیگر را ببند.', 'اگر درست نشد، گوشی را یک بار خاموش و روشن کن.'],
  },
}

interface ReaderCrashSheetProps {
  books: readonly BookRecord[]
  /** Opens the reader on the book again. */
  onRetry: (book: BookRecord) => void
  layer: number
}

/** Tells at the start that the phone ended the app inside a book. Mounted once, by the root screen. */
export function ReaderCrashSheet({ books, onRetry, layer }: ReaderCrashSheetProps) {
  const { notice, closeNotice } = useReaderLightStore()
  const crash = useLastShown(notice)
  const book = crash && books.find(({ id }) => id === crash.bookId)
  const { title, body, tips } = readerCrashTexts[crash?.light ? 'repeated' : 'first']
  const heading = 'کتاب باز نشد'
  return (
    <StudyDrawer
      open={notice !== null}
      onOpenChange={open => {
        if (!open) closeNotice()
      }}
      title={heading}
      maxHeight="88%"
      layer={layer}
    >
      <SheetHeader title={heading} onClose={closeNotice} />
      <div dir="rtl" className="flex flex-col items-center overflow-y-auto px-6 pt-4 pb-7 text-center">
        {book && <CoverNotice book={book} w={88} h={124} tone="ember" icon={<Icon name="warn" size={19} />} />}
        <h3 className="text-balance font-black text-[18px] text-ink leading-8">{title}</h3>
        <p className="mt-1 mb-5 max-w-84 text-pretty text-[14px] text-mut leading-7">{body}</p>
        <div className="flex w-full max-w-90 flex-col gap-2.5">
          {tips.map(tip => (
            <NoticeBox key={tip} icon={<Icon name="info" size={16} />}>
              {tip}
            </NoticeBox>
          ))}
          {book && (
            <Button
              size="lg"
              block
              className="mt-3"
              icon={<Icon name="refresh" size={18} />}
              onClick={() => {
                closeNotice()
                onRetry(book)
              }}
            >
              دوباره باز کن
            </Button>
          )}
          <Button size="lg" block variant={book ? 'secondary' : 'primary'} onClick={closeNotice}>
            باشه
          </Button>
        </div>
      </div>
    </StudyDrawer>
  )
}
