import { toPersianDigits } from '@/core/format/persian'
import { megabyte } from '@/core/format/sizes'
import type { UpdatePhase } from '@/core/updates/controller/updateStore'
import type { UpdateTarget } from '@/core/updates/controller/updateTarget'

interface UpdateCopy {
  eyebrow: string
  title: string
  description: string
}

const downloading: Record<UpdateTarget['kind'], UpdateCopy> = {
  native: {
    eyebrow: 'دریافت نسخه برنامه',
    title: 'نسخه تازه در راه است',
    description: 'فایل نصب امن دانلود می‌شود؛ می‌توانی همینجا روندش را ببینی.',
  },
  pwa: {
    eyebrow: 'تازه‌سازی نسخه وب',
    title: 'نسخه تازه را آماده می‌کنیم',
    description: 'مرورگر فایل‌های جدید را در پس‌زمینه آماده و برنامه را یک‌بار تازه‌سازی می‌کند.',
  },
  ota: {
    eyebrow: 'تازه‌سازی سریع',
    title: 'محتوای تازه را می‌گیریم',
    description: 'چند ثانیه صبر کن؛ محتوای تازه بدون خروج از برنامه آماده می‌شود.',
  },
}

const idle: Record<UpdateTarget['kind'] | 'bazaar', UpdateCopy> = {
  bazaar: {
    eyebrow: 'نسخه جدید برنامه',
    title: 'نسخه تازه‌تر آماده است',
    description: 'این نسخه دیگر پشتیبانی نمی‌شود. نسخهٔ جدید ولمور را از بازار بگیر؛ اطلاعاتت سر جایش می‌ماند.',
  },
  native: {
    eyebrow: 'نسخه جدید برنامه',
    title: 'نسخه تازه‌تر آماده است',
    description: 'نسخه کامل برنامه با بهبودهای تازه منتشر شده است.',
  },
  pwa: {
    eyebrow: 'نسخه جدید وب',
    title: 'نسخه تازه آماده است',
    description: 'برای ادامه، نسخه نصب‌شده وب باید با آخرین انتشار هماهنگ شود.',
  },
  ota: {
    eyebrow: 'تازه‌سازی سریع',
    title: 'یک تجربه تازه آماده است',
    description: 'محتوای جدید را سریع و بدون نصب دوباره برنامه دریافت کن.',
  },
}

const failed: Record<'bazaar' | 'other', UpdateCopy> = {
  bazaar: {
    eyebrow: 'روند متوقف شد',
    title: 'بازار باز نشد',
    description: 'مطمئن شو بازار روی گوشی نصب است و دوباره امتحان کن.',
  },
  other: {
    eyebrow: 'روند متوقف شد',
    title: 'به‌روزرسانی کامل نشد',
    description: 'اتصال اینترنت را بررسی کن و دوباره ادامه بده.',
  },
}

const others: Record<Exclude<UpdatePhase, 'downloading' | 'idle' | 'error'>, UpdateCopy> = {
  verifying: {
    eyebrow: 'بررسی امنیت',
    title: 'همه‌چیز را دوباره چک می‌کنیم',
    description: 'امضای فایل با نسخه منتشرشده تطبیق داده می‌شود.',
  },
  applying: {
    eyebrow: 'آخرین قدم',
    title: 'نسخه تازه در حال جایگزینی است',
    description: 'چند لحظه دیگر برنامه با محتوای جدید دوباره باز می‌شود.',
  },
  installing: {
    eyebrow: 'آماده نصب',
    title: 'نصب‌کننده اندروید باز می‌شود',
    description: 'در صفحه بعد، نصب نسخه جدید را تأیید کن.',
  },
  'awaiting-install': {
    eyebrow: 'دانلود کامل شد',
    title: 'نسخه جدید آماده نصب است',
    description: 'اگر نصب‌کننده بسته شد، بدون دانلود دوباره آن را باز کن.',
  },
  'store-handoff': {
    eyebrow: 'نسخه فروشگاهی',
    title: 'در حال رفتن به فروشگاه',
    description: 'دانلود و نصب این نسخه در فروشگاه انجام می‌شود.',
  },
}

/** What the update screen says in each phase. */
export function updateCopy({ kind, channel }: UpdateTarget, phase: UpdatePhase): UpdateCopy {
  const isBazaar = kind === 'native' && channel === 'bazaar'
  if (phase === 'downloading') return downloading[kind]
  if (phase === 'idle') return idle[isBazaar ? 'bazaar' : kind]
  if (phase === 'error') return failed[isBazaar ? 'bazaar' : 'other']
  return others[phase]
}

/** Returns an empty text while nothing has arrived. */
export function formatUpdateBytes(bytes: number): string {
  if (bytes <= 0) return ''
  if (bytes < megabyte) return `${toPersianDigits(Math.round(bytes / 1024))} کیلوبایت`
  return `${toPersianDigits((bytes / megabyte).toFixed(1))} مگابایت`
}
