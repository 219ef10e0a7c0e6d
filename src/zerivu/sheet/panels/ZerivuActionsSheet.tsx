import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { TeacherAvatar } from '../../teachers/TeacherAvatar'
import { ZerivuPanelSheet } from '../ZerivuPanelSheet'
import type { ZerivuAction } from './tutorActions'

interface ZerivuActionsSheetProps {
  open: boolean
  onClose: () => void
  layer: number
  actions: readonly ZerivuAction[]
  /** False shows the prices as approximate. */
  exact: boolean
  onPick: (action: ZerivuAction) => void
  scopeLabel: string | null
  onPickScope: () => void
  /** True if the book has chapters to pick from. */
  hasOutline: boolean
  teacherId: string | null
  teacherLabel: string
  onPickTeacher: () => void
}

const groups = [
  { id: 'ask', label: 'بپرس' },
  { id: 'make', label: 'برات بسازه' },
] as const

/** Everything that the tutor can do, with its price. */
export function ZerivuActionsSheet(props: ZerivuActionsSheetProps) {
  const { open, onClose, layer, actions, exact, onPick, teacherId } = props
  const pick = (action: ZerivuAction) => {
    onPick(action)
    onClose()
  }
  return (
    <ZerivuPanelSheet
      open={open}
      onClose={onClose}
      layer={layer}
      title="dazo چی کار کنه؟"
      description="یکی رو بزن؛ عدد کنارش ولموریه که می‌بره."
    >
      <ScrollColumn className="gap-4 px-3">
        {groups.map(({ id, label }) => (
          <ActionGroup key={id} label={label}>
            {actions
              .filter(({ group }) => group === id)
              .map(action => (
                <ActionRow
                  key={action.id}
                  tile={<IconBox>{<Icon name={action.icon} size={18} />}</IconBox>}
                  label={action.label}
                  badge={action.fresh && <Badge tone="ember">تازه</Badge>}
                  hint={action.hint}
                  onClick={() => pick(action)}
                >
                  <span
                    title={`${toPersianDigits(action.cost)} ولمور`}
                    className="flex items-center gap-1 font-extrabold text-[13px] text-mut"
                  >
                    <VelmorIcon size={14} beside="box" />
                    <span className="label-middle">
                      {!exact && '≈'}
                      {toPersianDigits(action.cost)}
                    </span>
                  </span>
                </ActionRow>
              ))}
          </ActionGroup>
        ))}
        <ActionGroup label="تنظیم جواب">
          {props.hasOutline && (
            <ActionRow
              tile={<IconBox>{<Icon name="list" size={18} />}</IconBox>}
              label="از کجای کتاب؟"
              hint="سؤال رو به یه فصل یا گفتار محدود کن"
              onClick={props.onPickScope}
            >
              <Chosen>{props.scopeLabel ?? 'کل کتاب'}</Chosen>
            </ActionRow>
          )}
          <ActionRow
            tile={<TeacherAvatar id={teacherId ?? ''} size={34} crop="face" />}
            label="لحن جواب"
            hint="جواب همونه؛ شیوهٔ گفتنش عوض می‌شه"
            onClick={props.onPickTeacher}
          >
            <Chosen>{props.teacherLabel}</Chosen>
          </ActionRow>
        </ActionGroup>
      </ScrollColumn>
    </ZerivuPanelSheet>
  )
}

const ActionGroup = ({ label, children }: { label: string; children: ReactNode }) => (
  <section aria-label={label}>
    <h3 className="px-2 pb-1 font-extrabold text-[12px] text-faint">{label}</h3>
    {children}
  </section>
)

const IconBox = ({ children }: { children: ReactNode }) => (
  <span className="grid size-8.5 place-items-center rounded-vm-sm bg-brand-quiet text-brand-text">{children}</span>
)

const Chosen = ({ children }: { children: ReactNode }) => (
  <span className="flex min-w-0 max-w-32 items-center gap-1 text-[12.5px] text-mut">
    <span className="truncate font-bold">{children}</span>
    <Icon name="fwd" size={14} className="shrink-0" />
  </span>
)

interface ActionRowProps {
  tile: ReactNode
  label: string
  badge?: ReactNode
  hint: string
  onClick: () => void
  /** Stands at the end of the row. */
  children: ReactNode
}

const ActionRow = ({ tile, label, badge, hint, onClick, children }: ActionRowProps) => (
  <button
    type="button"
    onClick={onClick}
    className="flex min-h-14 w-full items-center gap-3 rounded-vm-md px-2 py-1.5 text-start hover:bg-ink/4 active:bg-hover"
  >
    <span className="shrink-0">{tile}</span>
    <span className="min-w-0 flex-1">
      <span className="flex items-center gap-1.5 font-bold text-[14px] text-ink">
        {label}
        {badge}
      </span>
      <span className="block truncate text-[11.5px] text-faint">{hint}</span>
    </span>
    {children}
  </button>
)
