/*
 * Draws the branches of the catalog as a ChoiceList and reports a press as a patch that holds only
 * the branch id.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { ChoiceList } from './ChoiceList'
import type { PathChoicesProps } from './pathChoices'

/**
 * Looked up by the branch's name, not its display name; other names get the layers icon.
 */
const branchIcons: Partial<Record<string, IconName>> = { nazari: 'book', fani: 'sliders', kardanesh: 'hand' }
/**
 * A branch without a text here lists its own majors instead.
 */
const branchMetaTexts: Partial<Record<string, string>> = {
  fani: 'زمینه، گروه و رشتهٔ هنرستان',
  kardanesh: 'زمینه، گروه و رشتهٔ مهارتی',
}

/**
 * The badge counts fields if the branch has some, otherwise its direct majors: no fields and 4
 * majors gives «۴ رشته».
 */
export const BranchChoices = ({ catalog, draft, onChoose }: PathChoicesProps) => (
  <ChoiceList
    items={catalog.school.branches}
    getKey={branch => branch.id}
    getLabel={branch => branch.display_name}
    selected={draft.branchId}
    onSelect={branch => onChoose({ branchId: branch.id })}
    renderIcon={branch => <Icon name={branchIcons[branch.name] ?? 'layers'} size={21} />}
    renderMeta={({ name, majors }) => branchMetaTexts[name] ?? majors.map(major => major.display_name).join('، ')}
    renderBadge={({ fields, majors }) =>
      fields.length ? `${toPersianDigits(fields.length)} زمینه` : `${toPersianDigits(majors.length)} رشته`
    }
  />
)
