/*
 * Lists the stored conversations in labelled groups inside the tutor's inner dialog, with a search
 * once there are enough of them. Each render derives the list anew from `threads`: it is filtered
 * by `listedThreads`, grouped and searched by `groupThreads`, and drawn as rows that report taps
 * with the conversation's id. Only the search text is state here; opening, deleting and closing
 * are left to the parent, whose next props change what is shown.
 */
import { useState } from 'react'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { takingRow } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { SearchField } from '@/ui/controls/SearchField'
import { Icon } from '@/ui/icons/Icon'
import { AnimatePresence, m } from '@/ui/motion/m'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import type { ChatThread } from '../../chat/threads'
import { ZerivuInnerDialog } from '../ZerivuInnerDialog'
import { groupThreads, listedThreads, threadAge } from './historyGroups'

interface ConversationHistoryProps {
  open: boolean
  threads: readonly ChatThread[]
  /** The conversation that the tutor shows. */
  activeId: string | null
  /**
   * Neither this nor `onNew` closes the dialog from here, so a handler that should also close it
   * must do that itself.
   */
  onOpen: (id: string) => void
  /**
   * The list is not changed here. The row slides out once `threads` comes without the
   * conversation.
   */
  onDelete: (id: string) => void
  onNew: () => void
  onClose: () => void
}

/** From this many conversations on they can be searched. */
const searchableCount = 4

export function ConversationHistory(props: ConversationHistoryProps) {
  const { open, threads, activeId, onOpen, onDelete, onNew, onClose } = props
  // Held outside the dialog's content, so the text survives closing and opening for as long as
  // this component stays mounted.
  const [query, setQuery] = useState('')
  const listed = listedThreads(threads)
  // Counts the listed conversations before the search, so the field can't vanish because a query
  // finds little. Four show the field, three don't.
  const isSearchable = listed.length >= searchableCount
  // Read once per render and shared by the grouping and the ages, so a row's age and its heading
  // go by the same moment. Nothing here renders again just because time passes.
  const now = Date.now()
  // With too few conversations left for the field, a search that was typed before would hide them for good.
  const groups = groupThreads(listed, isSearchable ? query : '', now)
  // The description counts all listed conversations, not the matches: with 12 listed and 3 found
  // it still says 12. The note for an empty result likewise looks at `listed`, to tell having no
  // conversations from finding none.
  return (
    <ZerivuInnerDialog
      open={open}
      onClose={onClose}
      title="گفتگوهای من"
      description={`${toPersianDigits(listed.length)} گفتگو • روی همین دستگاه`}
      footer={
        <Button variant="outline" size="lg" block icon={<Icon name="plus" size={18} />} onClick={onNew}>
          گفتگوی جدید
        </Button>
      }
    >
      {isSearchable && (
        <SearchField
          value={query}
          onChange={setQuery}
          placeholder="جست‌وجو در گفتگوها…"
          className="mx-4.5 mb-2 shrink-0"
        />
      )}
      <ScrollColumn className="px-3">
        {groups.length === 0 && (
          <ListNote>
            {listed.length === 0 ? 'هنوز گفتگویی نداری؛ اولین سؤالت رو بپرس.' : 'چیزی با این اسم پیدا نشد.'}
          </ListNote>
        )}
        {groups.map(group => (
          <section key={group.label} aria-label={group.label} className="relative pb-2">
            <h3 className="px-2 py-1.5 font-extrabold text-[12px] text-faint">{group.label}</h3>
            {/* The others must not wait for the leaving row, or they would move just as the next tap comes down. */}
            <AnimatePresence initial={false} mode="popLayout">
              {group.threads.map(thread => (
                <m.div
                  key={thread.id}
                  layout="position"
                  initial={{ opacity: 0, y: 8 }}
                  animate={{ opacity: 1, y: 0 }}
                  exit={{ opacity: 0, x: -40, transition: { duration: 0.2 } }}
                >
                  <ThreadRow
                    thread={thread}
                    age={threadAge(thread.updatedAt, now)}
                    isCurrent={thread.id === activeId}
                    onOpen={() => onOpen(thread.id)}
                    onDelete={() => onDelete(thread.id)}
                  />
                </m.div>
              ))}
            </AnimatePresence>
          </section>
        ))}
      </ScrollColumn>
    </ZerivuInnerDialog>
  )
}

interface ThreadRowProps {
  thread: ChatThread
  age: string
  /**
   * False for every row while `activeId` is null.
   */
  isCurrent: boolean
  onOpen: () => void
  onDelete: () => void
}

function ThreadRow({ thread: { title, book, scope }, age, isCurrent, onOpen, onDelete }: ThreadRowProps) {
  // The line under the title is left out when this is empty.
  const place = joinParts([book, scope], ' • ')
  // `undefined` removes the attribute, while `false` would be written as the text "false" and
  // still match the `aria-[current]` style. The delete button stands beside the opening button and
  // not within it, because buttons can't be nested and a tap on it must not open the conversation.
  return (
    <div
      aria-current={isCurrent || undefined}
      className="flex items-center gap-1 rounded-vm-md pe-1 aria-[current]:bg-brand-quiet"
    >
      <button
        type="button"
        onClick={onOpen}
        className="flex min-h-14 min-w-0 flex-1 items-center gap-2.5 rounded-vm-md px-2 py-2 text-start active:bg-hover"
      >
        <Icon name="chat" size={18} className={isCurrent ? 'text-brand-text' : 'text-faint'} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-bold text-[13.5px] text-ink">{title}</span>
          {place && <span className="block truncate text-[11.5px] text-faint">{place}</span>}
        </span>
        <span className="shrink-0 text-[11px] text-faint">{age}</span>
      </button>
      <IconButton
        label={`حذف «${title}»`}
        tone="plain"
        size={40}
        data-final
        onClick={takingRow(onDelete)}
        className="text-faint"
      >
        <Icon name="trash" size={17} />
      </IconButton>
    </div>
  )
}
