import type { InstallStep } from './InstallSteps'

const addToHomeScreen: InstallStep[] = [
  {
    icon: 'plus',
    text: (
      <>
        گزینهٔ <b>«Add to Home Screen»</b> رو انتخاب کن
      </>
    ),
  },
  {
    icon: 'check',
    text: (
      <>
        بالا سمت راست <b>Add</b> رو بزن
      </>
    ),
  },
]

export const iosSteps: InstallStep[] = [
  {
    icon: 'share',
    text: (
      <>
        توی Safari دکمهٔ <b>اشتراک‌گذاری</b> رو بزن
      </>
    ),
  },
  ...addToHomeScreen,
]

/** For other browsers, in which the installation may be missing. */
export const otherIosSteps: InstallStep[] = [
  {
    icon: 'link',
    text: (
      <>
        لینک رو کپی کن و توی <b>Safari</b> بازش کن
      </>
    ),
  },
  {
    icon: 'share',
    text: (
      <>
        دکمهٔ <b>اشتراک‌گذاری</b> رو بزن
      </>
    ),
  },
  ...addToHomeScreen,
]
