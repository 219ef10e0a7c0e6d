import { NodeViewWrapper } from '@tiptap/react'
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { type NoteBlockKind, noteKindLabels } from '../store/studyNote'
import { BlockGrip } from './BlockGrip'
import { type BlockResize, BlockResizeHandle } from './BlockResizeHandle'
import css from './blocks.module.css'

interface NoteBlockFrameProps {
  kind: NoteBlockKind
  selected: boolean
  onDelete: () => void
  /** A block without it can't be dragged. */
  onDrop?: (clientY: number) => void
  resize?: BlockResize
  widthCss?: string
  children: ReactNode
}

export function NoteBlockFrame({ kind, selected, onDelete, onDrop, resize, widthCss, children }: NoteBlockFrameProps) {
  return (
    <NodeViewWrapper
      contentEditable={false}
      data-note-block={kind}
      data-selected={selected || undefined}
      className={css.frame}
      style={{ width: widthCss }}
    >
      {children}
      <div className={css.controls}>
        <BlockGrip onDrop={onDrop} />
        <button
          type="button"
          data-final
          aria-label={`حذف ${noteKindLabels[kind]}`}
          onClick={onDelete}
          className="text-danger"
        >
          <Icon name="trash" size={16} />
        </button>
      </div>
      {resize && <BlockResizeHandle kind={kind} {...resize} />}
    </NodeViewWrapper>
  )
}
