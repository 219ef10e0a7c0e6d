/** A value, and when it was set. A value of 0 stays, so that an older change does not bring back what was taken away. */
export type Timed = [count: number, at: number]

export interface ReadBook {
  volumes: Record<string, Record<string, Timed>>
  rounds: Record<string, Timed>
  position: { volume: string; page: number; furthest: Record<string, number>; at: number } | null
}

declare module '../core/state' {
  interface Account {
    reading: {
      books: Record<string, ReadBook>
    }
  }
}
