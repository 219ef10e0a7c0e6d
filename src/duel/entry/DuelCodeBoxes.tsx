import { Icon } from '@/ui/icons/Icon'

const places = [0, 1, 2, 3, 4, 5]

/** The student's duel code, a character in each box. Tapping it copies the code. */
export function DuelCodeBoxes({ code, onCopy }: { code: string | null; onCopy: () => void }) {
  return (
    <button
      type="button"
      disabled={!code}
      aria-label={code ? `کد دوئل تو ${code}، کپی` : 'کد دوئل تو'}
      onClick={onCopy}
      className="press-98 flex w-full flex-col items-center gap-2 rounded-vm-lg"
    >
      <span dir="ltr" className="flex w-full max-w-72 justify-center gap-1.5">
        {places.map(place => (
          <span
            key={place}
            className="grid h-12 min-w-0 flex-1 place-items-center rounded-vm-md bg-field font-black font-mono text-[20px] text-ink inset-ring inset-ring-line-strong"
          >
            {code?.[place]}
          </span>
        ))}
      </span>
      <span className="flex items-center gap-1 font-bold text-[11.5px] text-mut">
        <Icon name="copy" size={13} strokeWidth={2.3} />
        کد دوئل تو؛ بزنی کپی می‌شه
      </span>
    </button>
  )
}
