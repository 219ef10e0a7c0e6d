import type { ReactNode } from 'react'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { noteColorKeys, noteColors } from '../state/noteColors'
import { ToolIcon } from '../toolbar/ToolIcon'
import type { FrameRect, MarkLook } from './frame/frameProtocol'
import { type MenuPosition, menuSize } from './placeMenu'

const highlightColors = noteColorKeys.filter(key => key !== 'ink')
const markMenuHeight = 48

const card =
  'origin-bottom rounded-vm-lg bg-surf p-1.5 shadow-vm-float inset-ring inset-ring-line-strong transition-[opacity,scale] duration-150 starting:scale-90 starting:opacity-0'

interface HtmlSelectionMenuProps {
  position: MenuPosition
  onMark: (look: MarkLook) => void
  onCopy: () => void
  onAsk?: () => void
}

export function HtmlSelectionMenu({ position, onMark, onCopy, onAsk }: HtmlSelectionMenuProps) {
  return (
    <div
      role="toolbar"
      aria-label="کارهای متن انتخاب‌شده"
      // The press must not take the focus from the frame, or its selection could be gone before the click.
      onMouseDown={event => event.preventDefault()}
      className={`absolute flex flex-col justify-between ${card}`}
      style={{ ...position, ...menuSize, ...(!onAsk && { height: 'auto' }) }}
    >
      {onAsk && (
        <Button block size="sm" className="h-11" icon={<SparkIcon size={17} />} onClick={onAsk}>
          از dazo بپرس
        </Button>
      )}
      <div className="flex items-center">
        {highlightColors.map(color => (
          <MenuButton
            key={color}
            label={`هایلایت ${noteColors[color].label}`}
            onPress={() => onMark({ color, style: 'highlight' })}
          >
            <span
              className="size-6 rounded-full border border-ink/15"
              style={{ background: noteColors[color].value }}
            />
          </MenuButton>
        ))}
        <span className="mx-1 h-6 w-px bg-line-strong" />
        <MenuButton label="زیرخط" onPress={() => onMark({ color: 'amber', style: 'underline' })}>
          <ToolIcon tool="underline" size={19} />
        </MenuButton>
        <MenuButton label="کپی" onPress={onCopy}>
          <Icon name="copy" size={19} />
        </MenuButton>
      </div>
    </div>
  )
}

function MenuButton({ label, onPress, children }: { label: string; onPress: () => void; children: ReactNode }) {
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      onClick={onPress}
      className="press-94 grid h-11 min-w-0 flex-1 place-items-center rounded-vm-sm text-ink hover:bg-hover"
    >
      {children}
    </button>
  )
}

interface HtmlMarkMenuProps {
  position: MenuPosition
  mark: FrameRect
  onRemove: () => void
  onAsk?: () => void
  onDismiss: () => void
}

/** Its lower edge lies where that of a selection menu would. */
export function HtmlMarkMenu({ position, mark, onRemove, onAsk, onDismiss }: HtmlMarkMenuProps) {
  const { width, height } = menuSize
  // A long mark leaves the menu no room beside it, so the menu may come under the finger that has tapped the mark. That
  // tap was made in the frame, and nobody here knows its place.
  const coversMark = position.top < mark.y + mark.h && position.top + height > mark.y
  const isStrayTap = useStrayTap()
  return (
    <>
      {/* The frame doesn't report a tap beside the mark, so this layer catches it. */}
      <div className="absolute inset-0" onPointerDown={onDismiss} onWheel={onDismiss} />
      <div
        className={`absolute flex gap-1.5 *:flex-1 ${card}`}
        style={{ left: position.left, top: position.top + height - markMenuHeight, width, height: markMenuHeight }}
      >
        {onAsk && (
          <Button size="sm" icon={<SparkIcon size={17} />} onClick={onAsk}>
            بپرس
          </Button>
        )}
        <Button
          size="sm"
          variant="danger"
          icon={<Icon name="trash" size={17} />}
          onClick={event => (coversMark && isStrayTap(event, 'sudden')) || onRemove()}
        >
          پاک کن
        </Button>
      </div>
    </>
  )
}
