/*
 * Draws one button per kind of toast, and pressing it raises that toast. The table below supplies
 * both the button's text and its action, so adding an entry is enough to add a sample.
 */
import { Button } from '@/ui/controls/Button'
import { showToast, toastPresets } from '@/ui/toast/toast'
import { Sample } from './Sample'

/**
 * Each value is a function, so that building the table raises nothing; the toast call happens on
 * the press. The functions take no parameters and ignore the click event that onClick passes.
 */
const toasts = {
  ساده: () => showToast('پیوند دعوت کپی شد'),
  'انجام شد': () => showToast.success('برنامهٔ فردا ذخیره شد', { description: 'سه کار و یک آزمون' }),
  خطا: () => showToast.error('به اینترنت وصل نیستی', { description: 'کارهات روی همین گوشی می‌مونه' }),
  هشدار: () => showToast.warning('ده دقیقه تا پایان آزمون'),
  خبر: () => showToast.info('نسخهٔ تازهٔ کتاب فیزیک رسید'),
  'در حال کار': () => showToast.loading('در حال دانلود زیست‌شناسی', { duration: 3000 }),
  // The preset is spread first, so the description written here wins if the preset has one too.
  آفرین: () => showToast('۲۰ آفرین گرفتی', { ...toastPresets.afarin, description: 'برای چهار دور تمرکز' }),
  کتاب: () => showToast('ریاضی ۲ به قفسه‌ات اضافه شد', toastPresets.book),
  'با دکمه': () =>
    showToast('کار «بیست تست فیزیک» حذف شد', {
      duration: 8000,
      action: { label: 'برگردون', onClick: () => showToast.success('برگشت') },
    }),
  'متن بلند': () =>
    showToast.info('مهرشاد تو را به دوئل نه پرسش از فصل سوم زیست‌شناسی یازدهم دعوت کرد', {
      description: 'تا فردا شب فرصت داری جواب بدی وگرنه دوئل خودش بسته می‌شود و امتیازی نمی‌گیری',
    }),
}

export function Toasts() {
  return (
    <Sample name="showToast">
      {Object.entries(toasts).map(([name, show]) => (
        <Button key={name} size="sm" variant="secondary" onClick={show}>
          {name}
        </Button>
      ))}
    </Sample>
  )
}
