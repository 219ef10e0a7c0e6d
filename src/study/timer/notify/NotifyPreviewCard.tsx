/*
 * Draws a sample notice with fixed Persian text, a fixed hour and the app's logo, as the picture
 * in the sheet that asks for notices. It takes no props and reads no state.
 */
import { Logo } from '@/ui/brand/Logo'

/** A notice as the student would get it. */
export function NotifyPreviewCard() {
  // It is hidden from screen readers, which would otherwise read out a streak warning that isn't
  // real. The narrower strip behind the card peeks out above it like a second notice.
  return (
    <div aria-hidden className="relative w-full max-w-[330px] pt-2.5 text-start">
      <div className="absolute inset-x-5 top-0 h-10 rounded-vm-xl bg-raised opacity-50 inset-ring inset-ring-line-strong" />
      <div className="relative rounded-vm-xl bg-raised p-3.5 shadow-vm-float inset-ring inset-ring-line-strong">
        <p className="flex items-center gap-2 text-[11px] text-faint">
          <span className="grid size-5.5 place-items-center rounded-[7px] bg-[#10151c]">
            <Logo size={14} label="" />
          </span>
          <span className="flex-1 font-bold text-mut">ولمور</span>
          ساعت ۲۰:۳۰
        </p>
        <p className="mt-2 font-extrabold text-[13.5px] text-ink">🔥 زنجیرهٔ ۴ روزهت امشب پاره می‌شه</p>
        <p className="mt-0.5 text-[12px] text-mut leading-relaxed">
          یه دور تمرکز کافیه تا نگهش داری. همین الان ۲۵ دقیقه؟
        </p>
      </div>
    </div>
  )
}
