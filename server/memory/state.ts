import type { MemoryFact } from '@/zerivu/memory/data/memoryRecords'

declare module '../core/state' {
  interface Account {
    memory: {
      traits: KeptTrait[]
      facts: MemoryFact[]
      /** The questions that were answered or put off, with the Tehran day. Only the latest day is kept. */
      asked: { dimension: string; day: string }[]
      learning: boolean
      cards: boolean
      /** The study type that the student chose. */
      picked: string | null
    }
  }
}

export interface KeptTrait {
  dimension: string
  values: string[]
  /** Where the values come from. A guess waits for the student's confirmation. */
  source: 'card' | 'edited' | 'intake' | 'report' | 'guess'
  quote?: string
}
