/*
 * Draws the button family in its variants, sizes and states, along with icon buttons and filter
 * chips. Most samples are fixed; two pieces of state make the rest respond. The save button raises
 * busy and a timer lowers it, which shows loading coming and going. The chosen subject is shared
 * by the three chip rows, so a press in one row moves the selection in all of them.
 */
import { useState } from 'react'
import { Button, buttonClasses } from '@/ui/controls/Button'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { Sample } from './Sample'

/**
 * The keys are passed on as the variant prop and their order is the order on the page.
 * Object.entries widens them to string, hence the casts where they are used.
 */
const variants = {
  primary: 'شروع مطالعه',
  ember: 'ادامهٔ زنجیره',
  gold: 'گرفتن جایزه',
  secondary: 'بعداً',
  tonal: 'افزودن کتاب',
  outline: 'دیدن برنامه',
  ghost: 'رد شدن',
  danger: 'حذف یادداشت',
  glass: 'پخش موسیقی',
} as const

/** Draws the keyboard's focus without it. */
const focused = 'outline-2 outline-brand-mark outline-offset-2'

/**
 * Kept as literal types by 'as const', since a plain string array would not fit a size prop
 * limited to certain names.
 */
const sizes = ['xs', 'sm', 'md', 'lg', 'xl'] as const
/**
 * A subject's text is its React key, its label and the value compared for selection, so no text
 * may appear twice.
 */
const subjects = ['همه', 'زیست‌شناسی', 'فیزیک', 'ریاضی', 'شیمی', 'ادبیات', 'عربی', 'دینی', 'زمین‌شناسی']

export function Buttons() {
  // Has to be spelled exactly like an entry of subjects, or the rows would start with no chip
  // selected.
  const [subject, setSubject] = useState('زیست‌شناسی')
  // Drives the save button alone; the sending button next to it has loading set for good, so that
  // the state can be looked at without hurry.
  const [busy, setBusy] = useState(false)
  const save = () => {
    setBusy(true)
    // Nothing is stored: the 1.8 seconds just leave the loading look on screen long enough to be
    // seen.
    setTimeout(() => setBusy(false), 1800)
  }
  // The disabled row reuses the variants map, so a variant added there turns up in both rows. The
  // link at the end takes its looks from buttonClasses, which gives an anchor the shape of a
  // button without nesting one in the other.
  return (
    <>
      <Sample name="Button variant">
        {Object.entries(variants).map(([variant, text]) => (
          <Button key={variant} variant={variant as keyof typeof variants}>
            {text}
          </Button>
        ))}
      </Sample>
      <Sample name="disabled">
        {Object.entries(variants).map(([variant, text]) => (
          <Button key={variant} variant={variant as keyof typeof variants} size="sm" disabled>
            {text}
          </Button>
        ))}
      </Sample>
      <Sample name="focused by the keyboard">
        <Button className={focused}>شروع مطالعه</Button>
        <Button variant="secondary" className={focused}>
          بعداً
        </Button>
        <IconButton label="نشانک" className={focused}>
          <Icon name="bookmark" size={19} />
        </IconButton>
        <FilterChip selected={false} className={focused}>
          فیزیک
        </FilterChip>
      </Sample>
      <Sample name="size xs sm md lg xl">
        {sizes.map(size => (
          <Button key={size} size={size} variant="secondary">
            فصل بعد
          </Button>
        ))}
      </Sample>
      <Sample name="icon, trailing, pill, loading">
        <Button icon={<Icon name="play" size={16} />}>شروع تمرکز</Button>
        <Button variant="tonal" pill trailing={<Icon name="fwd" size={16} />}>
          فصل ۳
        </Button>
        <Button loading={busy} onClick={save} icon={<Icon name="check" size={16} />}>
          ذخیرهٔ برنامه
        </Button>
        <Button variant="secondary" loading>
          در حال ارسال
        </Button>
      </Sample>
      <Sample name="block, long text">
        <Button block size="lg">
          مرور فصل پنجم زیست‌شناسی یازدهم پیش از آزمون جمعه
        </Button>
        <a href="#buttons" className={buttonClasses({ variant: 'secondary', size: 'sm', pill: true })}>
          پیوندی به شکل دکمه
        </a>
      </Sample>
      <Sample name="IconButton plain surface brand glass, round">
        {(['plain', 'surface', 'brand', 'glass'] as const).map(tone => (
          <IconButton key={tone} tone={tone} label="نشانک">
            <Icon name="bookmark" size={19} />
          </IconButton>
        ))}
        <IconButton round label="بازگشت">
          <Icon name="back" size={19} />
        </IconButton>
        <IconButton round size={52} tone="brand" label="پخش">
          <Icon name="play" size={22} />
        </IconButton>
        <IconButton disabled label="دانلود">
          <Icon name="download" size={19} />
        </IconButton>
      </Sample>
      {(['ink', 'solid', 'brand'] as const).map(tone => (
        <Sample key={tone} name={`FilterChip ${tone}`} className="block">
          <ChipRow>
            {subjects.map(name => (
              <FilterChip key={name} tone={tone} selected={name === subject} onClick={() => setSubject(name)}>
                {name}
              </FilterChip>
            ))}
          </ChipRow>
        </Sample>
      ))}
    </>
  )
}
