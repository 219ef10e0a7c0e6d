import type { DBSchema } from 'idb'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import type { FrameMark } from './frame/frameProtocol'

/** A highlight or an underline in an HTML page. These marks stay on the device. */
export interface HtmlMark extends FrameMark {
  resourceId: string
  createdAt: number
}

interface HtmlMarksSchema extends DBSchema {
  marks: { key: string; value: HtmlMark; indexes: { 'by-resource': string } }
}

const { attempt } = sharedDatabase<HtmlMarksSchema>('orvane-html-marks', {
  version: 1,
  upgrade: database => database.createObjectStore('marks', { keyPath: 'id' }).createIndex('by-resource', 'resourceId'),
})

export const inTextOrder = (marks: HtmlMark[]) => [...marks].sort((a, b) => a.anchor.start - b.anchor.start)

export const loadHtmlMarks = async (resourceId: string) =>
  inTextOrder((await attempt(database => database.getAllFromIndex('marks', 'by-resource', resourceId))) ?? [])

/** Counts the marks in all pages. */
export const countHtmlMarks = async () => (await attempt(database => database.count('marks'))) ?? 0

/** Returns true if the mark was stored. */
export const saveHtmlMark = async (mark: HtmlMark) => (await attempt(database => database.put('marks', mark))) !== null

/** Returns true if the mark is gone. */
export const deleteHtmlMark = async (id: string) => (await attempt(database => database.delete('marks', id))) !== null
