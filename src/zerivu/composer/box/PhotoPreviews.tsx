/*
 * Shows the photos of a question in rows of three: first those that are ready, each with its
 * remove button, then one spinner for each photo still being read.
 */
import { Spinner } from '@/ui/indicators/Spinner'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from '../composer.module.css'
import { type PhotoAttachment, photoSizeText } from '../photos'
import { RemoveButton } from './RemoveButton'

interface PhotoPreviewsProps {
  files: readonly PhotoAttachment[]
  /** How many more are being read. */
  reading: number
  disabled: boolean
  /**
   * Receives the whole list that remains, not the photo that was taken out.
   */
  onFiles: (files: PhotoAttachment[]) => void
}

/**
 * Photos are told apart by position only. If the same picture is there twice, as in [a, b, a],
 * removing the last leaves [a, b], where a comparison by content would drop both copies.
 */
export function PhotoPreviews({ files, reading, disabled, onFiles }: PhotoPreviewsProps) {
  return (
    <ul className="grid grid-cols-3 gap-2">
      {files.map((file, index) => (
        <li key={index} className={mergeClassNames('relative min-w-0', css.appear)}>
          <img
            src={file.part.url}
            alt=""
            className="h-16 w-full rounded-vm-md bg-white in-data-low:h-10 object-cover outline outline-line -outline-offset-1"
          />
          <RemoveButton
            label="حذف عکس"
            disabled={disabled}
            onClick={() => onFiles(files.filter((_, at) => at !== index))}
            className="absolute end-1 top-1 bg-black/55 text-white hover:text-white"
          />
          <p className="mt-1 truncate font-bold text-[11px] text-ink leading-4 in-data-low:hidden">{file.label}</p>
          <p className="truncate text-[10.5px] text-faint leading-4 in-data-low:hidden">{photoSizeText(file.bytes)}</p>
        </li>
      ))}
      {Array.from({ length: reading }, (_, index) => (
        <li key={index} className="grid h-16 place-items-center rounded-vm-md bg-ink/5 text-faint in-data-low:h-10">
          <Spinner size={18} />
        </li>
      ))}
    </ul>
  )
}
