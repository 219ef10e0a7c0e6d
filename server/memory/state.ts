import type { MemoryFact } from '@/zerivu/memory/data/memoryRecords'

declare module '../core/state' {
  interface Account {
    memory: {
      traits: KeptTrait[]
      facts: MemoryFact[]
      /** The Tehran days on which a question was answered or put off outside the deck. */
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
