import { isNativePlatform } from '@/core/android/platform'
import type { PageCapture } from '../pageCapture'
import { encodeCaptureAsPng } from './encodeOnWhite'

// Each message names the way that is left: the download in a browser, the tutor in the app.
const browserTexts = {
  unsupported: 'کپی تصویر در این مرورگر پشتیبانی نمی‌شود؛ از دانلود استفاده کن.',
  refused: 'اجازهٔ کپی تصویر داده نشد؛ دانلود همچنان در دسترس است.',
}
const appTexts = {
  unsupported: 'کپی تصویر روی این گوشی پشتیبانی نمی‌شود؛ می‌تونی از dazo درباره‌اش بپرسی.',
  refused: 'اجازهٔ کپی تصویر داده نشد؛ می‌تونی از dazo درباره‌اش بپرسی.',
}

/** Puts a capture on the clipboard, and returns what to tell the student. */
export async function copyCapture({ blob, mediaType }: PageCapture) {
  const texts = isNativePlatform() ? appTexts : browserTexts
  if (typeof ClipboardItem === 'undefined' || !navigator.clipboard?.write) {
    return { isCopied: false, message: texts.unsupported }
  }
  try {
    const png = mediaType === 'image/png' ? blob : await encodeCaptureAsPng(blob)
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': png })])
    return { isCopied: true, message: 'تصویر کپی شد.' }
  } catch {
    return { isCopied: false, message: texts.refused }
  }
}
