import type { RewardItem, User } from '@/core/session/records'
import type { Account } from '../core/state'
import { grades } from './catalog'

declare module '../core/state' {
  interface Account {
    profile: Profile
  }
}

interface Profile {
  first_name: string | null
  last_name: string | null
  gender: 'boy' | 'girl' | null
  grade_id: number | null
  major_id: number | null
  /** The student has been through onboarding. */
  onboarded: boolean
}

export const profileSteps = [
  {
    key: 'name',
    label: 'نام و نام خانوادگی',
    done: (profile: Profile) => Boolean(profile.first_name && profile.last_name),
  },
  { key: 'education', label: 'پایه و رشته', done: (profile: Profile) => profile.grade_id !== null },
]

export function userOf({ id, mobile, profile }: Account, rewards: RewardItem[] = []): User {
  const { first_name, last_name, gender, grade_id, major_id } = profile
  return {
    id,
    mobile,
    first_name,
    last_name,
    gender,
    grade_id,
    major_id,
    education_stage: grade_id === null ? null : 'school',
    grade_level_id: grades.find(grade => grade.id === grade_id)?.grade_level_id ?? null,
    profile_steps: profileSteps.map(({ key, label, done }) => ({ key, label, done: done(profile) })),
    rewards,
  }
}
