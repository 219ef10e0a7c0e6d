import { type ReactNode, useState } from 'react'
import type { BlockViewProps } from './blockAttributes'
import { moveBlock } from './moveBlock'
import { NoteBlockFrame } from './NoteBlockFrame'

const kinds = {
  image: { minScale: 0.3, placeholder: 'توضیح تصویر…' },
  video: { minScale: 0.3, placeholder: 'توضیح ویدیو…' },
  audio: { minScale: 0.5, placeholder: 'این صدا دربارهٔ چیه؟' },
  file: { minScale: 0.55, placeholder: 'این فایل چیه؟' },
}

interface ScaledBlockProps {
  kind: keyof typeof kinds
  view: BlockViewProps
  /** The width while the block has no scale. */
  naturalWidthCss?: string
  children: ReactNode
}

/** The frame of a block that shows a stored file: it has a caption, and its width can be dragged. */
export function ScaledBlock({ kind, view, naturalWidthCss, children }: ScaledBlockProps) {
  const { node, selected, updateAttributes, deleteNode } = view
  const { scale, caption } = node.attrs as { scale: number | null; caption: string }
  const { minScale, placeholder } = kinds[kind]
  return (
    <NoteBlockFrame
      kind={kind}
      selected={selected}
      onDelete={deleteNode}
      onDrop={clientY => moveBlock(view, clientY)}
      widthCss={scale === null ? naturalWidthCss : `${scale * 100}%`}
      resize={{
        axis: 'width',
        value: scale ?? 1,
        min: minScale,
        max: 1,
        onChange: scale => updateAttributes({ scale }),
      }}
    >
      {children}
      <BlockCaption value={caption} placeholder={placeholder} onChange={caption => updateAttributes({ caption })} />
    </NoteBlockFrame>
  )
}

interface BlockCaptionProps {
  value: string
  placeholder: string
  onChange: (text: string) => void
}

function BlockCaption({ value, placeholder, onChange }: BlockCaptionProps) {
  // The node's attribute comes back only after the keystroke, and a field bound to it would throw the caret to its end.
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <input
      value={typed ?? value}
      placeholder={placeholder}
      aria-label={placeholder}
      onChange={({ target }) => {
        setTyped(target.value)
        onChange(target.value)
      }}
      onBlur={() => setTyped(null)}
      className="block h-9 w-full truncate px-3 text-[12.5px] text-mut outline-none placeholder:text-faint"
    />
  )
}
