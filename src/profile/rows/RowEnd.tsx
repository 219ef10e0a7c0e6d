import { Icon } from '@/ui/icons/Icon'

/** Ends a row that leads somewhere. */
export const RowChevron = () => <Icon name="chev" size={15} className="shrink-0 rotate-90 text-faint" />

/** Ends a row that does something at once. */
export const RowActionLabel = ({ label }: { label: string }) => (
  <span className="shrink-0 font-extrabold text-[12px] text-brand-text">{label}</span>
)
