import { expect, test } from 'vitest'
import { tutorDefaultCosts } from '../../chat/tutorTables'
import { tutorActions } from './tutorActions'

test('the actions stand in their order, with their prices', () => {
  const shown = tutorActions(tutorDefaultCosts).map(({ id, group, cost }) => `${group} ${id} ${cost}`)
  expect(shown).toEqual([
    'ask explain 10',
    'ask guide 10',
    'ask summary 10',
    'ask test 10',
    'ask exam-night 10',
    'make quiz 15',
    'make quiz-long 25',
    'make podcast 40',
  ])
})
