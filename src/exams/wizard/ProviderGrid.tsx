import { toPersianDigits } from '@/core/format/persian'
import { ExamLogo } from '../ExamLogo'
import type { ProviderGroup } from './providerGroups'

function providerLine({ taken, fits, programs }: ProviderGroup) {
  if (taken) return 'تو آزمون‌هاته'
  return fits ? 'مخصوص پایه‌ات هم داره' : `${toPersianDigits(programs.length)} برنامه`
}

export const ProviderGrid = ({ groups, onPick }: { groups: ProviderGroup[]; onPick: (name: string) => void }) => (
  <div className="grid grid-cols-2 gap-2.5">
    {groups.map(group => (
      <button
        key={group.name}
        type="button"
        onClick={() => onPick(group.name)}
        className="press-97 relative isolate flex h-34 flex-col items-center justify-center gap-1 overflow-clip rounded-vm-xl bg-surf px-2 inset-ring inset-ring-line hover:inset-ring-line-strong"
      >
        {group.color && (
          <span
            aria-hidden
            className="absolute -top-8 -z-1 size-36 rounded-full opacity-25"
            style={{ background: `radial-gradient(closest-side, ${group.color}, transparent)` }}
          />
        )}
        <ExamLogo name={group.name} logo={group.logo} color={group.color} size={52} />
        <span className="mt-1.5 max-w-full truncate font-extrabold text-[14px] text-ink">{group.name}</span>
        <span className="max-w-full truncate text-[11px] text-mut">{providerLine(group)}</span>
      </button>
    ))}
  </div>
)
