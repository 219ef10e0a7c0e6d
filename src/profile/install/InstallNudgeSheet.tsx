import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { InstallFeatures } from './InstallFeatures'
import { InstallLogo } from './InstallLogo'
import { InstallSteps } from './InstallSteps'
import type { InstallNudgeVariant } from './installDevice'
import { iosSteps, otherIosSteps } from './iosSteps'
import { copyInstallLink, useInstallNudge } from './useInstallNudge'

const iosTexts = { kicker: 'نصب روی آیفون', title: 'ولمور رو به صفحهٔ اصلی اضافه کن' }

const texts: Record<InstallNudgeVariant, { kicker: string; title: string; body: string }> = {
  android: {
    kicker: 'اپ اندروید',
    title: 'ولمور رو روی گوشیت نصب کن',
    body: 'با یه لمس از صفحهٔ اصلی بازش کن؛ اپ اندروید چند تا کار رو بهتر از مرورگر انجام می‌ده.',
  },
  ios: { ...iosTexts, body: 'سه قدم توی Safari؛ بعدش ولمور تمام‌صفحه، کنار بقیهٔ برنامه‌هات باز می‌شه.' },
  'ios-other': { ...iosTexts, body: 'نصب روی آیفون فقط از Safari مطمئنه؛ این صفحه رو اونجا باز کن.' },
}

const benefits = [
  {
    icon: 'timer',
    title: 'تایمر زنده تو اعلان‌ها',
    body: 'ثانیه‌شمار و «مکث» روی صفحهٔ قفل؛ ویجت صفحهٔ اصلی هم داره.',
  },
  { icon: 'bell', title: 'یادآور برنامه‌ات', body: 'یادآور کارهای «برنامه» با اعلان، سر ساعتش.' },
  { icon: 'user', title: 'با همین حساب', body: 'با همین شماره وارد شو؛ کتاب‌ها و پیشرفتت سر جاشه.' },
] as const

/** Invites a student who uses the app in a phone's browser to install it, once for each device. */
export function InstallNudgeSheet({ active }: { active: boolean }) {
  const { variant, open, close, download } = useInstallNudge(active)
  return (
    <StudyDrawer
      open={open}
      onOpenChange={next => !next && close()}
      title={variant ? texts[variant].title : 'نصب ولمور'}
      maxHeight="90%"
      layer={96}
    >
      {variant && <InstallNudgeView variant={variant} onDownload={download} onClose={close} />}
    </StudyDrawer>
  )
}

interface InstallNudgeViewProps {
  variant: InstallNudgeVariant
  onDownload: () => void
  onClose: () => void
}

function InstallNudgeView({ variant, onDownload, onClose }: InstallNudgeViewProps) {
  const { kicker, title, body } = texts[variant]
  return (
    <div data-install-nudge={variant} className="flex min-h-0 flex-col text-center">
      <div className="no-scrollbar flex min-h-0 flex-col overflow-y-auto px-5 pt-3 *:shrink-0">
        <div className="flex animate-[fadeUp_0.4s_var(--ease-out)] flex-col items-center motion-reduce:animate-none">
          <InstallLogo />
          <p className="mt-4 font-extrabold text-[12px] text-brand-text">{kicker}</p>
          {/* The sheet itself has a heading for screen readers. */}
          <p className="mt-1 font-black text-[19px] text-ink leading-snug">{title}</p>
          <p className="mt-1.5 mb-4.5 text-[13.5px] text-mut leading-relaxed">{body}</p>
        </div>
        {variant === 'android' && <InstallFeatures features={benefits} />}
        {variant === 'ios' && <InstallSteps steps={iosSteps} />}
        {variant === 'ios-other' && <InstallSteps steps={otherIosSteps} />}
      </div>
      <div className="flex shrink-0 flex-col gap-1.5 px-5 pt-4 pb-5">
        {variant === 'android' && (
          <Button size="lg" block icon={<Icon name="download" size={19} strokeWidth={2.4} />} onClick={onDownload}>
            دریافت اپ اندروید
          </Button>
        )}
        {variant === 'ios-other' && (
          <Button size="lg" block icon={<Icon name="copy" size={19} />} onClick={copyInstallLink}>
            کپی لینک برای Safari
          </Button>
        )}
        {variant === 'ios' ? (
          <Button size="lg" block onClick={onClose}>
            فهمیدم
          </Button>
        ) : (
          <Button variant="ghost" block onClick={onClose}>
            فعلاً توی مرورگر می‌مونم
          </Button>
        )}
      </div>
    </div>
  )
}
