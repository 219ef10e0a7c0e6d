/** A subject of a programme: its name, its book, and how many questions each sitting has on it. */
export type SampleSubject = [name: string, bookRef: string, questions: number]

export interface SampleProgram {
  id: string
  provider: string
  title: string
  color: string
  /** The days of the sittings, counted from the day on which the server was seeded. */
  sittingDays: number[]
  subjects: SampleSubject[]
}

export const samplePrograms: SampleProgram[] = [
  {
    id: 'sepidar-11',
    provider: 'سپیدار',
    title: 'آزمون‌های یازدهم تجربی',
    color: '#4f8cff',
    sittingDays: [-9, 5, 19, 33],
    subjects: [
      ['زیست', 'bio-11', 30],
      ['شیمی', 'chem-11', 20],
      ['ریاضی', 'math-11', 20],
    ],
  },
  {
    id: 'rahnavard-11',
    provider: 'رهنورد',
    title: 'سنجش ماهانهٔ یازدهم',
    color: '#e0559b',
    sittingDays: [12, 40],
    subjects: [
      ['زیست', 'bio-11', 25],
      ['ریاضی', 'math-11', 15],
    ],
  },
]
