import { z } from 'zod'
import { longestName } from '@/onboarding/welcome/nameRules'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { Account } from '../core/state'
import { welcomeVelmor } from '../economy/rules'
import { grades, isMajor, onboardingCatalog } from './catalog'
import { profileSteps, userOf } from './profile'

const anyName = z.string().trim().max(longestName)
const personName = anyName.min(1)
const education = z.object({
  stage: z.literal('school'),
  grade_id: z.number().int(),
  major_id: z.number().int().nullable().default(null),
})
const patchSchema = z.object({
  first_name: personName.optional(),
  last_name: personName.optional(),
  education: education.optional(),
})
const onboardingSchema = z.object({
  first_name: anyName.default(''),
  last_name: anyName.default(''),
  gender: z.enum(['boy', 'girl']).optional(),
  education: education.extend({ grade_id: z.number().int().nullable() }).optional(),
})

function setEducation({ profile }: Account, { grade_id, major_id }: { grade_id: number; major_id: number | null }) {
  const grade = grades.find(grade => grade.id === grade_id)
  if (!grade || (major_id !== null && !isMajor(major_id))) throw new Refusal(422, 'INVALID_PROFILE')
  if (grade.requires_major && major_id === null) throw new Refusal(422, 'PROFILE_INCOMPLETE')
  profile.grade_id = grade_id
  profile.major_id = grade.requires_major ? major_id : null
}

export const onboardingArea = defineArea({
  name: 'profile',
  sections: [],
  newAccount: () => ({
    first_name: null,
    last_name: null,
    gender: null,
    grade_id: null,
    major_id: null,
    onboarded: false,
  }),
  routes: (routes, server) => {
    routes.get('/catalog/onboarding', c => c.json(onboardingCatalog))

    routes.put('/me/onboarding', async c => {
      const student = server.signedIn(c)
      const { gender, education, ...names } = await readBody(c, onboardingSchema, 'INVALID_PROFILE')
      if (!names.first_name || !names.last_name || !education || education.grade_id === null) {
        throw new Refusal(422, 'PROFILE_INCOMPLETE')
      }
      setEducation(student, { grade_id: education.grade_id, major_id: education.major_id })
      Object.assign(student.profile, names, gender && { gender }, { onboarded: true })
      // Sent again after a lost answer, this grants nothing more: the gifts are counted by event.
      const rewards = [
        server.ledger.grant(student, 'welcome', 'onboarding', { currency: 'velmor', amount: welcomeVelmor }),
        server.ledger.grant(student, 'welcome', 'onboarding'),
      ]
      return c.json(
        userOf(
          student,
          rewards.filter(reward => reward !== null),
        ),
      )
    })

    routes.patch('/me', async c => {
      const student = server.signedIn(c)
      const { education, ...names } = await readBody(c, patchSchema, 'INVALID_PROFILE')
      const open = profileSteps.filter(step => !step.done(student.profile))
      if (education) setEducation(student, education)
      Object.assign(student.profile, names)
      const rewards = open
        .filter(step => step.done(student.profile))
        .map(step => server.ledger.grant(student, 'profile_complete', step.key))
      return c.json(
        userOf(
          student,
          rewards.filter(reward => reward !== null),
        ),
      )
    })
  },
})
