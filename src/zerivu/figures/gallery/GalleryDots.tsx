import { mergeClassNames } from '@/ui/mergeClassNames'

export const GalleryDots = ({ count, index }: { count: number; index: number }) => (
  <span aria-hidden className="flex gap-0.5">
    {Array.from({ length: count }, (_, at) => (
      <span
        key={at}
        className={mergeClassNames(
          'h-[5px] w-3 rounded-full bg-brand-mark transition-[scale,opacity] duration-200 ease-out motion-reduce:transition-none',
          at !== index && 'scale-x-42 opacity-30',
        )}
      />
    ))}
  </span>
)
