/*
 * Offers three tiles for choosing what to upload: a document, a camera shot or pictures from the
 * gallery. Each tile wraps a hidden file input, and its files are turned into an `UploadPick` of
 * the matching kind for the parent.
 */
import type { ComponentProps } from 'react'
import { ToneIcon } from '../../controls/ToneIcon'
import type { SectionIcon, SectionTone } from '../../page/shelfLook'
import type { UploadPick } from './uploadPick'

export function UploadSources({ disabled, onPick }: { disabled: boolean; onPick: (pick: UploadPick) => void }) {
  // The camera and the gallery share this, so a single shot is also a photo pick and gets
  // converted to a PDF later.
  const pickPhotos = (files: File[]) => onPick({ kind: 'photos', files })
  return (
    <fieldset disabled={disabled} className="grid min-w-0 grid-cols-3 gap-2 disabled:opacity-50">
      <SourceTile
        label="PDF یا HTML"
        icon="doc"
        tone="ember"
        accept="application/pdf,.pdf,text/html,.html,.htm"
        onFiles={([file]) => onPick({ kind: 'file', files: [file!] })}
      />
      <SourceTile
        label="عکس با دوربین"
        icon="camera"
        tone="info"
        accept="image/*"
        capture="environment"
        onFiles={pickPhotos}
      />
      <SourceTile label="از گالری" icon="image" tone="violet" accept="image/*" multiple onFiles={pickPhotos} />
    </fieldset>
  )
}

interface SourceTileProps extends Pick<ComponentProps<'input'>, 'accept' | 'capture' | 'multiple'> {
  label: string
  icon: SectionIcon
  tone: SectionTone
  /** Is called with at least one file. */
  onFiles: (files: File[]) => void
}

/**
 * The input sits inside the label, so a tap anywhere on the tile opens the file chooser. The
 * remaining props go straight to the input.
 */
function SourceTile({ label, icon, tone, onFiles, ...input }: SourceTileProps) {
  return (
    <label className="press-96 relative flex cursor-pointer flex-col items-center gap-2 rounded-vm-lg bg-raised py-3.5 font-extrabold text-[12px] text-ink inset-ring inset-ring-line-strong holds-focus:outline-2">
      <ToneIcon icon={icon} tone={tone} />
      {label}
      <input
        {...input}
        type="file"
        className="sr-only"
        onChange={({ target }) => {
          // Copied into an array first, because resetting the input's value below also empties its
          // list of files.
          const files = [...(target.files ?? [])]
          // Without this, picking the same file again after removing it would fire no event.
          target.value = ''
          // An empty selection is dropped here, and the document tile relies on that when it takes
          // the first file without a check.
          if (files.length) onFiles(files)
        }}
      />
    </label>
  )
}
