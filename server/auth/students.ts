import { dayMs } from '@/core/time/durations'
import type { ApiServer } from '../core/server'
import { gradeIdOf, majorIdOf } from '../onboarding/catalog'

/** The student to try things with: through onboarding, with a past. */
export const triedMobile = '09120000001'

const students: [mobile: string, first: string, last: string, gender: 'boy' | 'girl', grade: number, major?: string][] =
  [
    [triedMobile, 'سارا', 'محمدی', 'girl', 11, 'tajrobi'],
    ['09120000011', 'آرش', 'کریمی', 'boy', 11, 'tajrobi'],
    ['09120000012', 'نگار', 'رضایی', 'girl', 11, 'tajrobi'],
    ['09120000013', 'پارسا', 'احمدی', 'boy', 11, 'riazi'],
    ['09120000014', 'هستی', 'مرادی', 'girl', 12, 'tajrobi'],
    ['09120000015', 'امیرعلی', 'حسینی', 'boy', 12, 'riazi'],
    ['09120000016', 'یسنا', 'صادقی', 'girl', 10, 'ensani'],
    ['09120000017', 'کیان', 'جعفری', 'boy', 10, 'tajrobi'],
    ['09120000018', 'ملیکا', 'نوری', 'girl', 11, 'ensani'],
    ['09120000019', 'سینا', 'قاسمی', 'boy', 11, 'shabake'],
    ['09120000020', 'رها', 'یوسفی', 'girl', 7],
  ]

/** They all came two months ago. */
export function seedStudents(server: ApiServer) {
  server.clock.set(server.clock.now() - 60 * dayMs)
  for (const [mobile, first_name, last_name, gender, grade, major] of students) {
    const profile = {
      first_name,
      last_name,
      gender,
      grade_id: gradeIdOf(grade),
      major_id: major ? majorIdOf(major) : null,
      onboarded: true,
    }
    Object.assign(server.accounts.create(mobile).profile, profile)
  }
  server.state.clock_offset = 0
}
