import { randomUUID } from 'node:crypto'
import type { Account } from '../core/state'

const subjects: [words: RegExp, id: string][] = [
  [/ریاضی|مثلثات|تابع/, 'maths'],
  [/فیزیک/, 'physics'],
  [/شیمی/, 'chemistry'],
  [/زیست/, 'biology'],
  [/عربی/, 'arabic'],
]
const isHard = /سخت|بلد نیستم|ضعیف|نمی‌?فهمم|گیر کرد/
/** A sentence that begins with the student. Elsewhere "من" is mostly part of a request, such as "برای من". */
const aboutSelf = /(?:^|[.!؟\n])\s*((?:من|مدرسه‌?ام|معلمم)\s[^.!؟\n]{8,90})/u

const mostFacts = 40
const longestQuote = 90

/** Picks up what the student says about themselves, by plain rules. A subject that is hard becomes a guess. */
export function learnFromChat({ memory }: Account, question: string) {
  if (!memory.learning) return
  const quote = question.trim().slice(0, longestQuote)
  const subject = isHard.test(question) && subjects.find(([words]) => words.test(question))?.[1]
  const isKnown = memory.traits.some(({ dimension }) => dimension === 'subject.weak')
  if (subject && !isKnown) {
    memory.traits.push({ dimension: 'subject.weak', values: [subject], source: 'guess', quote })
  }
  const fact = aboutSelf.exec(question)?.[1]?.trim()
  if (fact && !memory.facts.some(({ text }) => text === fact)) {
    memory.facts = [{ id: randomUUID(), text: fact, confidence: 0.7, times_used: 0 }, ...memory.facts].slice(
      0,
      mostFacts,
    )
  }
}
