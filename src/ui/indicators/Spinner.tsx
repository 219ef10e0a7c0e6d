/** A turning ring in the text's colour. `size` is in px. */
export const Spinner = ({ size }: { size: number }) => (
  <span
    aria-hidden="true"
    className="block shrink-0 animate-spin rounded-full border-2 border-current border-t-transparent"
    style={{ width: size, height: size }}
  />
)
