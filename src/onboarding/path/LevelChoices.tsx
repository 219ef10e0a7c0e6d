/*
 * Draws the school levels as a ChoiceList, with the range of each level under its label and its
 * number of grades as badge. A press reports the level id.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { schoolLevels } from '../educationPath'
import { ChoiceList } from './ChoiceList'
import type { PathChoicesProps } from './pathChoices'

/**
 * Keyed by level id; a level with another id gets the book icon.
 */
const levelIcons: Partial<Record<number, IconName>> = { 1: 'leaf', 2: 'book', 3: 'cap' }

/**
 * The meta line gets its suffix only for levels that need a major.
 */
export const LevelChoices = ({ catalog, draft, onChoose }: PathChoicesProps) => (
  <ChoiceList
    items={schoolLevels(catalog)}
    getKey={level => level.id}
    getLabel={level => level.label}
    selected={draft.levelId}
    onSelect={level => onChoose({ levelId: level.id })}
    renderIcon={level => <Icon name={levelIcons[level.id] ?? 'book'} size={21} />}
    renderMeta={level => level.range + (level.needsMajor ? ' • شاخه و رشته دارد' : '')}
    renderBadge={level => `${toPersianDigits(level.grades.length)} پایه`}
  />
)
