import type { UseQueryResult } from '@tanstack/react-query'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import type { ExamProgram } from '../data/examRecords'
import { ExamPlanArt } from '../ExamPlanArt'
import { ProviderGrid } from './ProviderGrid'
import { groupProgramsByProvider, type ProviderGroup } from './providerGroups'

interface ProviderStepProps {
  programs: UseQueryResult<ExamProgram[]>
  taken: ReadonlySet<string>
  /** Which sorts of exam the student may still add. */
  room: { programme: boolean; own: boolean }
  max: number
  onOwn: () => void
  onPick: (group: ProviderGroup) => void
}

export const ProviderStep = ({ programs, taken, room, max, onOwn, onPick }: ProviderStepProps) => (
  <ScrollColumn>
    {room.own && (
      <button
        type="button"
        onClick={onOwn}
        className="press-98 flex items-center gap-3 rounded-vm-xl bg-surf p-3.5 text-start inset-ring inset-ring-line hover:inset-ring-line-strong"
      >
        <span className="grid size-11 shrink-0 place-items-center rounded-vm-md bg-info-quiet text-info">
          <Icon name="edit" size={20} />
        </span>
        <span className="min-w-0 flex-1">
          <span className="block font-extrabold text-[14px] text-ink">امتحان خودم</span>
          <span className="block text-[12px] text-mut leading-relaxed">
            امتحان مدرسه، نهایی یا هر امتحانی؛ روز و صفحه‌هاش رو خودت بنویس
          </span>
        </span>
        <Icon name="fwd" size={16} className="shrink-0 text-faint" />
      </button>
    )}
    {room.programme && <h3 className="font-extrabold text-[14px] text-ink">آزمون آزمایشی</h3>}
    {taken.size === 0 && (
      <div className="flex items-center gap-3 rounded-vm-xl bg-brand-quiet p-3.5">
        <ExamPlanArt size={46} />
        <p className="text-[12px] text-ink leading-relaxed">
          {`آزمون‌هات رو اضافه کن (تا ${toPersianDigits(max)} تا، مثلاً قلمچی و گاج با هم). روزهای مونده و بودجهٔ هر آزمون میاد و dazo برای همه‌شون با هم برنامه می‌چینه.`}
        </p>
      </div>
    )}
    {room.programme && <Providers programs={programs} taken={taken} onPick={onPick} />}
  </ScrollColumn>
)

function Providers({ programs, taken, onPick }: Pick<ProviderStepProps, 'programs' | 'taken' | 'onPick'>) {
  const { data, isError } = programs
  if (data?.length) {
    const groups = groupProgramsByProvider(data, taken)
    return <ProviderGrid groups={groups} onPick={name => onPick(groups.find(group => group.name === name)!)} />
  }
  if (data || isError) {
    return (
      <p className="py-6 text-center text-[13px] text-mut">
        {data ? 'هنوز برنامهٔ آزمونی اضافه نشده.' : 'فهرست آزمون‌ها نیومد؛ اینترنت رو چک کن و دوباره باز کن.'}
      </p>
    )
  }
  return (
    <div aria-busy className="grid grid-cols-2 gap-2.5">
      {[1, 2, 3, 4].map(tile => (
        <Skeleton key={tile} rounded="lg" className="h-34" />
      ))}
    </div>
  )
}
