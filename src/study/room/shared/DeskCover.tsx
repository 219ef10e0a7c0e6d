interface DeskCoverProps {
  label: string
  title?: string
  onOpen: () => void
}

/**
 * Lies over a whole desk and opens its person's card. The desk isn't a button itself, because it has another one on it,
 * and a button can't hold a second. That one comes later in the desk, and so lies above this.
 */
export const DeskCover = ({ label, title, onOpen }: DeskCoverProps) => (
  <button
    type="button"
    aria-label={label}
    title={title}
    onClick={onOpen}
    className="absolute inset-0 rounded-[inherit] focus-visible:outline-offset-[-2px]"
  />
)
