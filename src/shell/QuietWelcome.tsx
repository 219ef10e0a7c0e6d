import { Logo } from '@/ui/brand/Logo'

/** The placeholder for a path that has no screen yet. */
export function QuietWelcome() {
  return (
    <div className="flex h-full flex-col items-center justify-center gap-5 px-8 pb-16 text-center">
      <Logo size={96} alive timing={{ first: 900 }} />
      <div>
        <h1 className="text-[26px] font-extrabold">خوش اومدی به ولمور!</h1>
        <p className="mt-2 text-[15px] text-mut leading-7">همراه درس‌خواندن: کتاب، تمرکز و dazo</p>
      </div>
    </div>
  )
}
