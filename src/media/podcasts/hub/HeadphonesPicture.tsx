import { Icon } from '@/ui/icons/Icon'

/** Stands above the text of an empty list. */
export const HeadphonesPicture = () => (
  <span aria-hidden className="grid size-20 place-items-center rounded-full bg-violet-quiet text-violet">
    <Icon name="headphones" size={36} strokeWidth={1.7} />
  </span>
)
