import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { InstallFeatures } from './InstallFeatures'
import { InstallLogo } from './InstallLogo'
import { InstallSteps } from './InstallSteps'
import css from './installScreen.module.css'
import { iosSteps } from './iosSteps'
import { type InstallScreenState, useInstallPrompt } from './useInstallPrompt'

const benefits = [
  { icon: 'expand', title: 'مثل یه برنامهٔ واقعی', body: 'تمام‌صفحه و بدون نوار مرورگر باز می‌شه.' },
  { icon: 'bolt', title: 'سبک و سریع', body: 'چند مگابایت جا می‌گیره؛ لازم نیست از فروشگاه بگیری.' },
  { icon: 'refresh', title: 'همیشه به‌روز', body: 'نسخهٔ تازه خودش می‌رسه، بدون نصب دوباره.' },
] as const

const invitation = {
  kicker: 'نسخهٔ وب‌اپ',
  title: 'ولمور رو روی گوشیت نصب کن',
  body: 'یه بار نصب کن، هر بار با یه لمس از صفحهٔ اصلی بازش کن.',
}

const textsOf = (state: InstallScreenState) => {
  if (state === 'ios') {
    return {
      kicker: 'نصب روی آیفون',
      title: 'ولمور رو روی گوشیت نصب کن',
      body: 'سه قدم توی Safari؛ بعدش ولمور کنار بقیهٔ برنامه‌هات می‌شینه.',
    }
  }
  if (state === 'installed') {
    return {
      kicker: 'نصب شد',
      title: 'ولمور روی گوشیته',
      body: 'از صفحهٔ اصلی گوشیت بازش کن و درس رو ادامه بده.',
    }
  }
  return invitation
}

const notes: Partial<Record<InstallScreenState, string>> = {
  waiting: 'اگه دکمهٔ نصب نیومد، از منوی مرورگر (⋮) «نصب برنامه» یا «افزودن به صفحهٔ اصلی» رو بزن.',
  dismissed: 'نصب لغو شد. هر وقت خواستی از منوی مرورگر (⋮) دوباره نصبش کن.',
}

const titleId = 'install-screen-title'

/** Covers the app for a student who followed a link to install it as a web app. */
export function InstallScreen() {
  const { state, install, close } = useInstallPrompt()
  if (state === 'closed') return null
  const { kicker, title, body } = textsOf(state)
  const isInstalled = state === 'installed'
  return (
    <section aria-labelledby={titleId} data-pwa-install-state={state} dir="rtl" className={css.screen}>
      <div className={css.column}>
        <InstallLogo large installed={isInstalled} />
        <p className="mt-6 font-extrabold text-[12.5px] text-brand-text">{kicker}</p>
        <h1 id={titleId} className="mt-1.5 font-black text-[23px] text-ink leading-snug">
          {title}
        </h1>
        <p className="mt-2 mb-6 text-[14px] text-mut leading-relaxed">{body}</p>
        {state === 'ios' ? <InstallSteps steps={iosSteps} /> : !isInstalled && <InstallFeatures features={benefits} />}
        {notes[state] && (
          <p className="mt-3.5 flex items-start gap-2 text-right text-[12.5px] text-mut leading-relaxed">
            <Icon name="info" size={17} className="mt-0.5 shrink-0 text-faint" />
            {notes[state]}
          </p>
        )}
        <div className="mt-6 flex flex-col gap-1.5">
          {(state === 'ready' || state === 'prompting') && (
            <Button
              size="lg"
              block
              loading={state === 'prompting'}
              icon={<Icon name="download" size={19} strokeWidth={2.4} />}
              onClick={install}
            >
              {state === 'ready' ? 'نصب ولمور' : 'منتظر تأیید مرورگر…'}
            </Button>
          )}
          {isInstalled ? (
            <Button size="lg" block onClick={close}>
              ورود به ولمور
            </Button>
          ) : (
            <Button variant="ghost" block onClick={close}>
              فعلاً توی مرورگر ادامه می‌دم
            </Button>
          )}
        </div>
      </div>
    </section>
  )
}
