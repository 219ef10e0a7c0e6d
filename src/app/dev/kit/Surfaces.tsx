/*
 * Renders a gallery of surface components, one Sample block per group, filled with short and long
 * Persian texts so that wrapping and spacing can be compared side by side. The tones of Card and
 * Badge come from two lookup objects that Object.entries turns into elements; the other samples
 * are mostly written out by hand with fixed props. Two pieces of state live in the component: a
 * press counter behind one shared handler, and the checked state of a switch. Nothing is loaded or
 * stored, so a fresh mount starts both from their first values.
 */
import { useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { Switch } from '@/ui/controls/Switch'
import { Icon } from '@/ui/icons/Icon'
import { KindIcon } from '@/ui/icons/KindIcon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { IconTile } from '@/ui/marks/IconTile'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { FeatureCard, FeatureCardSkeleton } from '@/ui/surfaces/FeatureCard'
import { ListRow } from '@/ui/surfaces/ListRow'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { Sample } from './Sample'

/**
 * The keys are handed to Card as its tone prop, so a new key has to be a tone that Card accepts.
 * Object.entries widens the keys to plain strings, which is why the loop casts them back with
 * keyof typeof cards. Entries render in the order written here: the two-column grid puts surface
 * and raised in the first row, brand and sunk in the second.
 */
const cards = {
  surface: 'امروز ۲ ساعت و ۱۵ دقیقه خوندی',
  raised: 'فردا امتحان فیزیک داری',
  brand: 'هفت روز پشت سر هم؛ زنجیره‌ات روشنه',
  sunk: 'هنوز برنامه‌ای برای این هفته نیست',
} as const

/**
 * Same scheme as the card table, with the key as tone and the value as text. An object holds a key
 * once, so the second ember badge, the one with a flame icon, stands after the loop instead of
 * being an entry.
 */
const badges = {
  neutral: 'پیش‌نویس',
  brand: 'تازه',
  ember: '۷ روز',
  gold: '۱۲۰ آفرین',
  info: 'به‌روزرسانی',
  violet: 'تیزهوشان',
  danger: 'عقب‌افتاده',
} as const

/**
 * The feature cards go from full to bare to show optional props left out: the first has a tile,
 * cta and label, the second drops the cta and takes a progress bar as its child, the third has no
 * onClick, and the fourth is disabled while still being given one.
 */
export function Surfaces() {
  const [opened, setOpened] = useState(0)
  // Keeps the Switch controlled: it starts on, and setNight receives the next value straight from
  // onChange.
  const [night, setNight] = useState(true)
  // One handler serves the pressable samples, from the feature cards to the close button of the
  // sheet header. It is rebuilt on each render around the current count, so the first press stores
  // 1 and the next one 2. It changes nothing but that count, so the sheet sample stays in place
  // when its close button is pressed.
  const open = () => setOpened(opened + 1)
  return (
    <>
      <Sample name="Card surface, raised, brand, sunk" className="grid grid-cols-2">
        {Object.entries(cards).map(([tone, text]) => (
          <Card key={tone} tone={tone as keyof typeof cards} className="h-full font-bold text-[13px] leading-relaxed">
            {text}
          </Card>
        ))}
      </Sample>
      <Sample name="Badge">
        {Object.entries(badges).map(([tone, text]) => (
          <Badge key={tone} tone={tone as keyof typeof badges}>
            {text}
          </Badge>
        ))}
        <Badge tone="ember" icon={<Icon name="flame" size={11} />}>
          داغ
        </Badge>
      </Sample>
      <Sample name="FeatureCard" className="grid">
        <FeatureCard
          tone="#B8F03C"
          tile={
            <IconTile color="#B8F03C" size={44}>
              <KindIcon name="focus" color="#8FC21F" size={26} />
            </IconTile>
          }
          title="یک دور تمرکز"
          subtitle="۲۵ دقیقه بخون، ۵ دقیقه نفس بکش"
          cta="شروع"
          label="شروع یک دور تمرکز"
          onClick={open}
        />
        <FeatureCard
          tone="#6BB6FF"
          tile={
            <IconTile color="#6BB6FF" size={44}>
              <KindIcon name="video" color="#6BB6FF" size={26} />
            </IconTile>
          }
          title="ویدیوی گفتار سوم: تنظیم عصبی و راه‌های انتقال پیام در بدن"
          subtitle="این ویدیو همهٔ بخش‌های گفتار را با شکل‌های کتاب مرور می‌کند و در پایان چند پرسش از متن درس دارد که می‌شود دوباره دید"
          onClick={open}
        >
          <ProgressBar value={0.4} label="پیشرفت ویدیو" color="#6BB6FF" />
        </FeatureCard>
        <FeatureCard title="کارت ساده" subtitle="بی رنگ و بی دکمه" trailing={<Badge>۳ کتاب</Badge>} />
        <FeatureCard title="دوئل با دوستت" subtitle="این بخش الان بسته است" onClick={open} disabled />
        <FeatureCardSkeleton />
      </Sample>
      <Sample name="SectionHeading, ListRow" className="block">
        <SectionHeading action="دیدن همه" onAction={open}>
          کتاب‌های من
        </SectionHeading>
        <Card pad="none" className="mt-3 overflow-hidden">
          <ListRow
            className="px-3.5"
            leading={<Icon name="book" className="text-brand-text" />}
            title="زیست‌شناسی ۲"
            subtitle="فصل ۳، صفحهٔ ۴۸"
            trailing={<Icon name="fwd" size={16} className="text-faint" />}
            onClick={open}
          />
          <ListRow
            className="px-3.5"
            leading={<Icon name="moon" className="text-violet" />}
            title="یادآوری شبانه"
            subtitle="هر شب ساعت ۲۱"
            trailing={<Switch label="یادآوری شبانه" checked={night} onChange={setNight} />}
          />
          <ListRow
            className="px-3.5"
            leading={<Icon name="link" className="text-info" />}
            title="درس‌نامهٔ کامل ادبیات فارسی پایهٔ یازدهم برای دانش‌آموزان رشتهٔ تجربی"
            subtitle="پیوند به صفحه‌ای بیرون از برنامه که در پنجره‌ای تازه باز می‌شود"
            href="https://example.com/"
          />
        </Card>
      </Sample>
      <Sample name="SheetHeader, ScrollColumn" className="block">
        <div className="flex h-72 flex-col overflow-hidden rounded-vm-xl bg-surf pt-4 shadow-vm-card">
          <SheetHeader
            title="انتخاب فصل"
            subtitle="زیست‌شناسی ۲"
            aside={<Badge tone="brand">۹ فصل</Badge>}
            onClose={open}
          />
          <ScrollColumn>
            {['تنظیم عصبی', 'حواس', 'دستگاه حرکتی', 'تنظیم شیمیایی', 'ایمنی', 'تقسیم یاخته'].map(chapter => (
              <Card key={chapter} tone="sunk" className="font-bold text-[14px]">
                {chapter}
              </Card>
            ))}
          </ScrollColumn>
        </div>
      </Sample>
      <Sample name="EmptyState" className="block">
        <Card pad="none">
          <EmptyState
            visual={<KindIcon name="note" color="var(--vm-brand-mark)" size={56} />}
            title="هنوز یادداشتی نداری"
            body="هر جای کتاب که نکته‌ای دیدی نگهش دار؛ همهٔ یادداشت‌ها اینجا جمع می‌شن."
            action={
              <Button size="sm" variant="tonal" onClick={open}>
                باز کردن کتاب
              </Button>
            }
          />
        </Card>
      </Sample>
    </>
  )
}
