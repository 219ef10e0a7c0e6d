/*
 * Lays out the basic controls, surfaces, text styles and motion effects as one sample sheet, drawn
 * once under the dark class and once under the light one. The constants at the top supply the
 * variants, labels and class names that Sample loops over. Sample holds a chosen subject for the
 * chips and a counter that drives the animated parts. Both copies sit inside a single MotionRoot
 * but keep separate state, so a press in one theme leaves the other unchanged.
 */
import { type ReactNode, useState } from 'react'
import { Button, buttonClasses } from '@/ui/controls/Button'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import effects from '@/ui/motion/effects.module.css'
import { MotionRoot } from '@/ui/motion/MotionRoot'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fadeUp, popIn, staggerList, tickByDirection } from '@/ui/motion/presets'
import { chapterGradient, palettes } from '@/ui/theme/tokens'

/**
 * The keys are Button variants and the values their labels. Adding an entry here adds the variant
 * to both the enabled and the disabled row.
 */
const buttons = {
  primary: 'شروع تمرکز',
  ember: 'بپرس از dazo',
  gold: 'گرفتن جایزه',
  secondary: 'بعداً',
  tonal: 'افزودن به قفسه',
  outline: 'دیدن همه',
  ghost: 'نه، ممنون',
  danger: 'حذف برنامه',
  glass: 'ادامهٔ پخش',
} as const
/**
 * Object.keys returns string[], so the cast gives back the literal names that the variant prop and
 * the label lookup need.
 */
const variants = Object.keys(buttons) as (keyof typeof buttons)[]
/**
 * The first entry matches the initial subject in Sample, so a chip is selected from the start. The
 * names are also the React keys and must differ.
 */
const subjects = ['همه', 'ریاضی', 'فیزیک', 'شیمی', 'زیست‌شناسی', 'ادبیات', 'عربی', 'دینی']
/**
 * Written out as whole class names because Tailwind finds the utilities it must generate by
 * scanning the source for complete names.
 */
const weights = ['font-thin', 'font-normal', 'font-medium', 'font-bold', 'font-extrabold', 'font-black']
/**
 * Each name is used both as the class that is put on a dot and as that dot's title, so hovering
 * tells which loop is running.
 */
const loops = ['vm-ai-float', 'vm-breathe', 'vm-blink', 'vm-spark', 'vm-nudge', 'vm-live', 'vm-beacon']

function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-3">
      <h2 className="text-[13px] font-bold text-faint">{title}</h2>
      {children}
    </section>
  )
}

function Sample() {
  // Shared by the three chip rows, so choosing a subject in one tone selects it in the other two
  // as well.
  const [subject, setSubject] = useState('همه')
  // Used as a React key as well as a number. A new count remounts the burst, which restarts its
  // CSS animation, and swaps the keyed digit so that the old one leaves while the new one enters.
  // The round popIn mark is present for even counts: hidden at 3, shown at 4, leaving again at 5.
  const [count, setCount] = useState(3)
  // The palette strip turns token keys into CSS variable names by putting a hyphen before each
  // capital or run of digits and lowering the case, so a key like fooBar12 would become
  // --vm-foo-bar-12. The five sparks are spread round a circle of radius 22: 1.26 radians is about
  // 72 degrees, so spark 1 flies to 7px, 21px. In the glint line each word starts 95ms after the
  // one before, the fifth at 380ms, and a non-breaking space keeps the gap that an inline-block
  // would lose at its end.
  return (
    <div className="flex min-w-0 flex-col gap-7 bg-bg px-4.5 py-6 text-ink">
      <Group title="دکمه‌ها">
        <div className="flex flex-wrap gap-3">
          {variants.map(variant => (
            <Button key={variant} variant={variant}>
              {buttons[variant]}
            </Button>
          ))}
        </div>
        <div className="flex flex-wrap gap-3">
          {variants.map(variant => (
            <Button key={variant} variant={variant} size="sm" disabled>
              {buttons[variant]}
            </Button>
          ))}
        </div>
        <div className="flex flex-wrap items-center gap-3">
          {(['xs', 'sm', 'md', 'lg', 'xl'] as const).map(size => (
            <Button key={size} size={size} icon={<Icon name="plus" size={16} />}>
              تمرکز
            </Button>
          ))}
        </div>
        <Button block size="lg" trailing={<Icon name="fwd" size={18} />}>
          ادامه
        </Button>
        <div className="flex flex-wrap items-center gap-3">
          <Button loading>ذخیره</Button>
          <Button loading variant="secondary">
            ذخیره
          </Button>
          <Button pill size="xl" variant="ember">
            شروع
          </Button>
          <a href="#guide" className={buttonClasses({ variant: 'secondary', size: 'sm', pill: true })}>
            نشونم بده
          </a>
        </div>
      </Group>

      <Group title="دکمه‌های آیکنی">
        <div className="flex gap-3 rounded-vm-lg bg-[linear-gradient(90deg,transparent_60%,#2F6FB3)] p-1">
          {(['plain', 'surface', 'brand', 'glass'] as const).map(tone => (
            <IconButton key={tone} tone={tone} round={tone === 'brand'} label="افزودن">
              <Icon name="plus" size={20} />
            </IconButton>
          ))}
        </div>
      </Group>

      <Group title="چیپ‌ها">
        {(['ink', 'solid', 'brand'] as const).map(tone => (
          <ChipRow key={tone}>
            {subjects.map(name => (
              <FilterChip key={name} tone={tone} selected={name === subject} onClick={() => setSubject(name)}>
                {name}
              </FilterChip>
            ))}
          </ChipRow>
        ))}
      </Group>

      <Group title="سطح‌ها و سایه‌ها">
        <div className="grid grid-cols-4 gap-4 text-[11px] font-bold">
          <div className="grid h-16 place-items-center rounded-vm-xs bg-surf shadow-vm-card">card</div>
          <div className="grid h-16 place-items-center rounded-vm-sm bg-raised shadow-vm-float">float</div>
          <div className="grid h-16 place-items-center rounded-vm-md bg-raised shadow-vm-lift">lift</div>
          <div className="grid h-16 place-items-center rounded-vm-lg bg-grad-ice text-on-brand shadow-vm-ice">ice</div>
          {[1, 2, 3, 4].map(chapter => (
            <div key={chapter} className="h-12 rounded-vm-xl" style={{ background: chapterGradient(chapter) }} />
          ))}
        </div>
        <div className="grid grid-cols-14 overflow-hidden rounded-vm-md">
          {Object.keys(palettes.dark).map(key => (
            <div
              key={key}
              title={key}
              className="h-6"
              style={{ background: `var(--vm-${key.replace(/[A-Z]|\d+/g, part => `-${part.toLowerCase()}`)})` }}
            />
          ))}
        </div>
      </Group>

      <Group title="نوشته">
        <m.div variants={staggerList()} initial="hidden" animate="show">
          {weights.map(weight => (
            <m.p key={weight} variants={fadeUp} className={mergeClassNames('text-[17px]', weight)}>
              امروز ۲ ساعت و ۴۵ دقیقه خوندی؛ ۱۲٬۳۴۵ امتیاز
            </m.p>
          ))}
        </m.div>
        <p className="vm-glint text-[17px] font-bold">
          {'یه دور دیگه بریم جلو؟'.split(' ').map((word, i) => (
            <span key={word} className="inline-block" style={{ animation: `vm-word-in 620ms ${i * 95}ms both` }}>
              {word}&nbsp;
            </span>
          ))}
        </p>
      </Group>

      <Group title="حرکت">
        <div className="flex flex-wrap items-center gap-5">
          {loops.map(name => (
            <span key={name} title={name} className={mergeClassNames('size-6 rounded-full bg-brand-mark', name)} />
          ))}
          <span className="vm-step-cta">
            بزن بریم
            <span className="vm-nudge">
              <Icon name="fwd" size={14} />
            </span>
            <span className="vm-cta-sheen" />
          </span>
        </div>
        <div className="flex items-center gap-5">
          {[effects.on, effects.still].map(state => (
            <span key={state} className={mergeClassNames(effects.bars, state)}>
              <i className={effects.eq} />
              <i className={effects.eq} />
              <i className={effects.eq} />
            </span>
          ))}
          <span className={effects.stack}>
            {['bg-grad-gold', 'bg-grad-ember', 'bg-grad-ice'].map(fill => (
              <i key={fill} className={mergeClassNames('size-6 rounded-full', effects.mark, effects.pop, fill)} />
            ))}
          </span>
          <span className={mergeClassNames('rounded-full bg-violet px-3 py-1 text-[12px]', effects.shine)}>آفرین</span>
          <span key={count} className="relative size-6">
            <span className={effects.burst}>
              <i className={mergeClassNames('size-4 rounded-full bg-ember', effects.fly)} />
              {[0, 1, 2, 3, 4].map(i => (
                <i
                  key={i}
                  className={effects.spark}
                  style={{
                    '--spark': 'var(--vm-gold)',
                    '--dx': `${Math.round(22 * Math.cos(i * 1.26))}px`,
                    '--dy': `${Math.round(22 * Math.sin(i * 1.26))}px`,
                  }}
                />
              ))}
            </span>
          </span>
        </div>
        <div className="flex items-center gap-4">
          <Button size="sm" variant="tonal" onClick={() => setCount(count + 1)}>
            یکی بیشتر
          </Button>
          <AnimatePresence mode="popLayout" custom={1} initial={false}>
            <m.b key={count} custom={1} variants={tickByDirection} initial="enter" animate="center" exit="exit">
              {count.toLocaleString('fa')}
            </m.b>
          </AnimatePresence>
          <AnimatePresence>
            {count % 2 === 0 && (
              <m.span
                variants={popIn}
                initial="hidden"
                animate="show"
                exit="exit"
                className="size-8 rounded-full bg-grad-orb"
              />
            )}
          </AnimatePresence>
        </div>
      </Group>
    </div>
  )
}

/** Colours, type, buttons and chips, in both themes side by side. */
export default function BasePage() {
  // The theme classes sit on wrappers inside the page, so the two samples can differ whatever
  // theme the page itself has. They are stacked in one column until the expanded breakpoint puts
  // them side by side.
  return (
    <MotionRoot>
      <div className="grid grid-cols-1 expanded:grid-cols-2">
        <div className="dark min-w-0">
          <Sample />
        </div>
        <div className="light min-w-0">
          <Sample />
        </div>
      </div>
    </MotionRoot>
  )
}
