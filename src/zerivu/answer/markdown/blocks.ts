import { isFenceLine } from '../../math/mathText'

// An answer that is being written is drawn anew some thirty times a second. It is cut into blocks, so that only the last
// one has to be parsed again. Growing text never moves an earlier cut.

/** In characters. A longer list is cut at its items too. */
const longList = 400

const itemStart = /^( {0,3})(?:[-*+]|(\d{1,9})([.)]))\s/

export function cutBlocks(text: string): string[] {
  const blocks: string[] = []
  let lines: string[] = []
  let inFence = false
  let inDisplay = false
  /** The list that the block is a part of: where its items begin, and the number of the next one. */
  let list: { indent: number; next: number | null } | null = null

  function endBlock() {
    const block = lines.join('\n').trimEnd()
    if (block) blocks.push(block)
    lines = []
  }

  for (let line of text.split('\n')) {
    const isOpen = inFence || inDisplay
    if (isFenceLine(line)) inFence = !inFence
    else if (!inFence && line.trim() === '$$') inDisplay = !inDisplay

    if (!isOpen) {
      const isBlank = !line.trim()
      const item = itemStart.exec(line)
      const isAfterBlank = lines.at(-1)?.trim() === ''
      if (list && !isBlank && isAfterBlank && !item && !/^\s{2}/.test(line)) {
        endBlock()
        list = null
      }
      if (!list && isBlank) {
        endBlock()
        continue
      }
      if (item && (!list || item[1]!.length <= list.indent)) {
        const number = item[2] === undefined ? null : Number(item[2])
        if (!list || (list.next === null) !== (number === null)) {
          if (list) endBlock()
          list = { indent: item[1]!.length, next: number }
        } else if (lines.join('\n').length > longList) {
          endBlock()
          // Markdown counts on from the first item whatever the others say, and a list may well say "1." throughout.
          if (list.next !== null) line = line.replace(/\d+/, String(list.next))
        }
        if (list.next !== null) list.next++
      }
    }
    lines.push(line)
  }
  endBlock()
  return blocks
}
