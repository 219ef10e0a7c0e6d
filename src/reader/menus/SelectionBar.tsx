/*
 * Shows the marking tools, a copy button and, if the host can ask the AI, an ask button beside the
 * selected text. The buttons have no click handlers of their own: each carries a `data-action`,
 * which `useFloatingMenu` reads from a press and hands to the callback in `SelectionBar`, and that
 * picks the host's handler.
 */
import type { ReactNode } from 'react'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { TextToolId } from '../state/readerTools'
import { ToolIcon } from '../toolbar/ToolIcon'
import { type MenuWrapperProps, useFloatingMenu } from './useFloatingMenu'

const markButtons: [TextToolId, string][] = [
  ['highlight', 'هایلایت'],
  ['underline', 'زیرخط'],
  ['squiggly', 'موج‌دار'],
  ['strikeout', 'خط‌خورده'],
]

/**
 * The values that `data-action` can hold here. The hook takes the attribute as this type without
 * checking it, so a button with another value would reach `onMark` as if it were a tool.
 */
type SelectionAction = TextToolId | 'copy' | 'ask'

interface SelectionBarProps {
  wrapperProps: MenuWrapperProps
  above: boolean
  onMark: (tool: TextToolId) => void
  onCopy: () => void
  /**
   * Without it the ask button is not rendered, so no press can report "ask".
   */
  onAskAI?: () => void
}

/** Floats over selected text. */
export function SelectionBar({ wrapperProps, above, onMark, onCopy, onAskAI }: SelectionBarProps) {
  const menu = useFloatingMenu<SelectionAction>(action => {
    if (action === 'copy') onCopy()
    else if (action === 'ask') onAskAI?.()
    else onMark(action)
  })
  return (
    <div {...wrapperProps} data-no-interaction="">
      <div
        ref={menu}
        role="toolbar"
        dir="rtl"
        aria-label="کارهای متن انتخاب‌شده"
        className={`pointer-events-auto absolute left-1/2 flex w-75 -translate-x-1/2 cursor-default flex-col gap-1 rounded-vm-lg bg-surf p-1.5 shadow-vm-float inset-ring inset-ring-line-strong ${above ? 'bottom-full mb-2.5' : 'top-full mt-2.5'}`}
      >
        {onAskAI && (
          <Button block size="sm" className="h-10" data-action="ask" icon={<SparkIcon size={17} />}>
            از dazo بپرس
          </Button>
        )}
        <div className="flex items-center">
          {markButtons.map(([tool, label]) => (
            <BarButton key={tool} action={tool} icon={<ToolIcon tool={tool} size={19} />} label={label} />
          ))}
          <span className="mx-1 h-7 w-px bg-line-strong" />
          <BarButton action="copy" icon={<Icon name="copy" size={19} />} label="کپی" name="کپی متن" />
        </div>
      </div>
    </div>
  )
}

/**
 * `name` replaces the visible label for a screen reader; without it, the label's text names the
 * button.
 */
function BarButton(props: { action: SelectionAction; icon: ReactNode; label: string; name?: string }) {
  return (
    <button
      type="button"
      data-action={props.action}
      aria-label={props.name}
      className="flex h-12 min-w-0 flex-1 flex-col items-center justify-center gap-0.5 whitespace-nowrap rounded-vm-sm font-bold text-[10.5px] text-ink hover:bg-hover"
    >
      {props.icon}
      {props.label}
    </button>
  )
}
