/** It exists only in workers, so the page's types don't have it. */
declare const FileReaderSync: new () => { readAsArrayBuffer(blob: Blob): ArrayBuffer }

const blockSize = 32 * 1024
const keptBlocks = 32

/**
 * Returns a function that fills `target` with the file's bytes from `position` on, and throws if it can't. PDFium asks
 * for a few hundred bytes at a time and each read is a call to another process, so the latest blocks are kept.
 */
export function blobReader(file: Blob) {
  const reader = new FileReaderSync()
  const read = (start: number, length: number) =>
    new Uint8Array(reader.readAsArrayBuffer(file.slice(start, start + length)))
  const blocks = new Map<number, Uint8Array>()

  function blockAt(start: number) {
    const block = blocks.get(start) ?? read(start, blockSize)
    blocks.set(start, block)
    if (blocks.size > keptBlocks) blocks.delete(blocks.keys().next().value!)
    return block
  }

  return (position: number, target: Uint8Array) => {
    if (position + target.length > file.size) throw new RangeError('The read goes past the end of the file.')
    if (target.length > blockSize) return target.set(read(position, target.length))
    for (let filled = 0; filled < target.length; ) {
      const offset = (position + filled) % blockSize
      const part = blockAt(position + filled - offset).subarray(offset, offset + target.length - filled)
      if (part.length === 0) throw new RangeError('The file is shorter than it was.')
      target.set(part, filled)
      filled += part.length
    }
  }
}
