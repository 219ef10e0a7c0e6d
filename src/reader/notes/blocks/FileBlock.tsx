import { type MouseEvent, use } from 'react'
import { isNativePlatform } from '@/core/android/platform'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { iconArt } from '@/ui/icons/iconArt'
import { box } from '@/ui/icons/outlines'
import { shareAttachment } from '../../attachments/shareAttachment'
import { LineIcon } from '../LineIcon'
import { noteKindLabels } from '../store/studyNote'
import { AttachmentOpenerContext } from './AttachmentOpener'
import type { BlockAttributes, BlockViewProps } from './blockAttributes'
import { type FileFamily, fileDetail, fileFamily } from './fileFacts'
import { ScaledBlock } from './ScaledBlock'
import { useAssetUrl } from './useAssetUrl'

const familyOutlines: Record<FileFamily, string> = {
  document: iconArt.doc,
  spreadsheet: `${box(3.5, 4.5, 17, 15, 2.5)}M3.5 9.5h17M3.5 14.5h17M14.5 4.5v15`,
  archive: iconArt.archive,
  other: iconArt.link,
}

export function FileBlock(view: BlockViewProps) {
  const { assetId, name: givenName, size, mime } = view.node.attrs as BlockAttributes<'file'>
  const name = givenName || noteKindLabels.file
  const url = useAssetUrl(assetId, { isDownload: true })
  const opener = use(AttachmentOpenerContext)
  const open = assetId && opener?.canOpen(name, mime) ? () => opener.open({ assetId, name, mime }) : null

  function shareInApp(event: MouseEvent) {
    if (!isNativePlatform()) return
    event.preventDefault()
    void shareAttachment({ assetId, name, mime })
  }

  const faceClasses = 'flex min-w-0 flex-1 items-center gap-2.5 text-start'
  const face = (
    <>
      <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-info-quiet text-info">
        <LineIcon outline={familyOutlines[fileFamily(name, mime)]} size={21} />
      </span>
      <span className="min-w-0">
        <span dir="auto" className="block truncate text-right font-bold text-[13.5px]">
          {name}
        </span>
        <span className="block truncate text-[11.5px] text-faint">{fileDetail(name, size)}</span>
      </span>
    </>
  )
  return (
    <ScaledBlock kind="file" view={view}>
      <div className="flex items-center px-2.5 pt-2.5">
        {open ? (
          <>
            <button
              type="button"
              aria-label={`باز کردن ${name}`}
              disabled={!url}
              onClick={open}
              className={faceClasses}
            >
              {face}
            </button>
            <IconButton
              label={`نمایش ${name}`}
              title="نمایش فایل"
              size={36}
              tone="plain"
              className="text-mut"
              disabled={!url}
              onClick={open}
            >
              <Icon name="eye" size={19} />
            </IconButton>
          </>
        ) : (
          <div className={faceClasses}>{face}</div>
        )}
        <a
          href={url ?? undefined}
          download={name}
          target="_blank"
          rel="noreferrer"
          aria-label={`دریافت ${name}`}
          aria-disabled={!url}
          title="دریافت فایل"
          // This keeps the press from the editor, which would select the block and open the keyboard.
          onPointerDown={event => event.preventDefault()}
          onClick={shareInApp}
          className="press-92 grid size-9 shrink-0 place-items-center rounded-vm-md text-mut hover:bg-raised aria-disabled:pointer-events-none aria-disabled:opacity-40"
        >
          <Icon name="download" size={19} />
        </a>
      </div>
    </ScaledBlock>
  )
}
