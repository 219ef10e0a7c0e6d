/** The looks of a row or tile that can be chosen, and of the icon in it. */
export const choiceLook = (on: boolean) =>
  on ? 'bg-brand-pick inset-ring-2 inset-ring-brand-mark' : 'bg-surf inset-ring inset-ring-line hover:bg-raised'

export const choiceIconLook = (on: boolean) =>
  `grid size-11 shrink-0 place-items-center rounded-[14px] transition-colors duration-200 ${on ? 'bg-brand text-on-brand' : 'bg-brand-quiet text-brand-text'}`
