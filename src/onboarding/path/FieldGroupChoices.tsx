/*
 * Asks for field and group on one page. Pressing a field tile opens its groups below, and that
 * open field is local state; the draft changes only when a group is settled. Then field and group
 * go out together through onChoose, so the draft never gets a field from here without its group.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AnimatePresence, m } from '@/ui/motion/m'
import type { OnboardingField } from '../catalog'
import { bareGroupName } from '../educationPath'
import { findBranch } from '../majors'
import { ChoiceList } from './ChoiceList'
import { choiceIconLook, choiceLook } from './choiceLooks'
import type { PathChoicesProps } from './pathChoices'

/**
 * Looked up by the display name of the field as the catalog spells it; another spelling falls back
 * to the layers icon.
 */
const fieldIcons: Partial<Record<string, IconName>> = {
  صنعت: 'bolt',
  خدمات: 'users',
  کشاورزی: 'leaf',
  هنر: 'palette',
}

/** The fields as tiles; the groups of the open one stand below them. */
export function FieldGroupChoices({ catalog, draft, onChoose }: PathChoicesProps) {
  // Starts from the stored field, so a student who comes back sees its groups open. Later changes
  // of the draft do not move it.
  const [openId, setOpenId] = useState(draft.fieldId)
  // Without a chosen branch there are no tiles.
  const fields = findBranch(catalog, draft.branchId)?.fields ?? []
  // An id that is not among this branch's fields opens nothing.
  const open = fields.find(field => field.id === openId)

  const press = ({ id, groups }: OnboardingField) => {
    setOpenId(id)
    // A single group leaves nothing to ask, so the press answers the whole question. With two or
    // more groups it only opens the list, and the student picks there.
    if (groups.length === 1) onChoose({ fieldId: id, groupId: groups[0]!.id })
  }

  // The section is keyed by field, and mode "wait" lets the old groups leave before the new ones
  // enter. A stored group is marked only under its own field, so opening another field shows no
  // choice.
  return (
    <>
      <div className="grid grid-cols-2 gap-2.5">
        {fields.map(field => (
          <FieldTile key={field.id} field={field} on={field.id === openId} onPress={() => press(field)} />
        ))}
      </div>
      <AnimatePresence mode="wait" initial={false}>
        {open && (
          <m.section
            key={open.id}
            initial={{ opacity: 0, y: 12 }}
            animate={{ opacity: 1, y: 0, transition: { duration: 0.28, ease: [0.22, 1, 0.36, 1] } }}
            exit={{ opacity: 0, y: -6, transition: { duration: 0.12 } }}
            className="flex flex-col gap-2.5 pt-5"
          >
            <h2 className="px-1 text-[13px] font-bold text-mut">گروه‌های {open.display_name}</h2>
            <ChoiceList
              items={open.groups}
              getKey={group => group.id}
              getLabel={group => bareGroupName(group.display_name)}
              selected={draft.fieldId === open.id ? draft.groupId : null}
              onSelect={group => onChoose({ fieldId: open.id, groupId: group.id })}
              renderBadge={({ majors }) => (majors.length === 1 ? 'یک رشته' : `${toPersianDigits(majors.length)} رشته`)}
            />
          </m.section>
        )}
      </AnimatePresence>
    </>
  )
}

/**
 * Here `on` means that the field is open, which can differ from the field stored in the draft.
 */
const FieldTile = ({ field, on, onPress }: { field: OnboardingField; on: boolean; onPress: () => void }) => (
  <button
    type="button"
    aria-pressed={on}
    onClick={onPress}
    className={mergeClassNames(
      'press-98 flex flex-col items-start gap-3 rounded-[20px] p-3.5 text-start',
      choiceLook(on),
    )}
  >
    <span className={choiceIconLook(on)}>
      <Icon name={fieldIcons[field.display_name] ?? 'layers'} size={21} />
    </span>
    <span className="flex flex-col">
      <span className={mergeClassNames('text-[16px] leading-7 font-extrabold', on && 'text-brand-text')}>
        {field.display_name}
      </span>
      <span className="text-[12.5px] leading-5 text-mut">
        {field.groups.length === 1 ? 'یک گروه' : `${toPersianDigits(field.groups.length)} گروه`}
      </span>
    </span>
  </button>
)
