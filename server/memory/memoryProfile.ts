import type { KnowMeCard, MemoryProfile, MemoryTrait, StudyTypeInfo } from '@/zerivu/memory/data/memoryRecords'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { rewardRules } from '../economy/rules'
import { type Dimension, dimensions, findDimension, groupTitles, optionsFor } from './dimensions'
import { studyTypes } from './studyTypes'

/** The answers that a study type takes. */
const answersForType = 5

const sourceLabels = {
  card: 'خودت گفتی',
  edited: 'خودت عوضش کردی',
  intake: 'از فرم برنامه',
  report: 'از کارنامه‌ت',
  guess: 'حدس dazo',
}

/** Returns what is known, but no answers that no longer fit because the student has another grade or major. */
function traitOf(student: Account, dimension: Dimension) {
  const trait = student.memory.traits.find(kept => kept.dimension === dimension.id)
  const options = optionsFor(student, dimension)
  const values = trait?.values.filter(value => options.some(({ id }) => id === value)) ?? []
  return trait && values.length > 0 ? { ...trait, values } : undefined
}

/** Returns what the student has said on a subject. Guesses that aren't confirmed are left out. */
export function rememberedValues(student: Account, id: string): readonly string[] {
  const dimension = findDimension(id)
  const trait = dimension && traitOf(student, dimension)
  return trait && trait.source !== 'guess' ? trait.values : []
}

const labelsOf = ({ options }: Dimension, values: readonly string[]) =>
  values.flatMap(value => options.find(({ id }) => id === value)?.label ?? [])

function questionOf(student: Account, dimension: Dimension) {
  const { id, title, question, why, most } = dimension
  const options = optionsFor(student, dimension)
  return { dimension: id, title, question, why, options, multi: most > 1, max_pick: most }
}

function describe(student: Account, dimension: Dimension): MemoryTrait {
  const trait = traitOf(student, dimension)
  const values = trait?.values ?? []
  return {
    ...questionOf(student, dimension),
    values,
    labels: labelsOf(dimension, values),
    guess: trait?.source === 'guess',
    ...(trait && { source_label: sourceLabels[trait.source], quote: trait.quote }),
  }
}

export function profileOf(student: Account): MemoryProfile {
  const { facts, learning, cards } = student.memory
  const traits = dimensions.map(dimension => ({ ...describe(student, dimension), group: dimension.group }))
  return {
    total: dimensions.length,
    known: traits.filter(({ values, guess }) => values.length > 0 && !guess).length,
    guesses: traits.filter(({ guess }) => guess),
    persona: studyTypeOf(student),
    groups: Object.entries(groupTitles).map(([id, title]) => ({
      id,
      title,
      items: traits.filter(({ group }) => group === id),
      facts: [],
    })),
    other_facts: facts,
    learning,
    cards,
  }
}

function studyTypeOf(student: Account): StudyTypeInfo {
  const signs = dimensions.flatMap(({ id }) => rememberedValues(student, id).map(value => `${id}=${value}`))
  const have = dimensions.filter(({ id }) => rememberedValues(student, id).length > 0).length
  const ranked = studyTypes
    .map(type => ({ type, score: type.signs.filter(sign => signs.includes(sign)).length }))
    .sort((a, b) => b.score - a.score)
  const picked = studyTypes.find(({ id }) => id === student.memory.picked)
  const derived = have >= answersForType ? ranked[0]?.type : undefined
  const persona = picked ?? derived ?? null
  const second = ranked.find(({ type, score }) => type !== persona && score > 0)?.type
  return {
    persona,
    need: answersForType,
    have,
    picked: picked !== undefined,
    ...(persona && { badge: { icon: 'brain', label: picked ? 'انتخاب خودت' : 'از جواب‌هات' } }),
    ...(persona && second && { second }),
    all: [...studyTypes],
  }
}

/** Returns the questions that are still open, the guesses first. */
export function openCards({ ledger }: ApiServer, student: Account): KnowMeCard[] {
  return dimensions
    .filter(dimension => (traitOf(student, dimension)?.source ?? 'guess') === 'guess')
    .map(dimension => {
      const { guess, labels, quote } = describe(student, dimension)
      return {
        ...questionOf(student, dimension),
        kind: guess ? 'confirm' : 'ask',
        guess_labels: labels,
        quote,
        // A question that comes back after its answer was forgotten earns nothing more.
        afarin: ledger.counted(student, 'afarin', 'know_me', dimension.id) ? 0 : rewardRules.know_me.amount,
        effect: dimension.effect,
      }
    })
    .sort((a, b) => Number(b.kind === 'confirm') - Number(a.kind === 'confirm'))
}
