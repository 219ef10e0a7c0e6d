import { expect, test } from 'vitest'
import { fakeServer, sessionOf } from '@/core/testPage'
import { useRewardQueue } from '@/economy/rewards'
import { disablePassword, requestReauthCode, setPassword, updateProfile } from './accountApi'

test('account calls send what the student gave, and nothing empty', async () => {
  const server = fakeServer(({ path }) => ({
    body: path.includes('reauth') ? { expires_at: '2026-09-23T08:00:00Z' } : sessionOf('a'),
  }))
  await setPassword({ new_password: 'گل‌های باغ', current_password: '' })
  await disablePassword()
  await disablePassword('گل‌های باغ')
  await requestReauthCode()
  expect(server.calls.map(({ method, body }) => [method, body])).toEqual([
    ['PUT', { new_password: 'گل‌های باغ' }],
    ['DELETE', undefined],
    ['DELETE', { current_password: 'گل‌های باغ' }],
    ['POST', {}],
  ])
})

test('a profile step pays its reward', async () => {
  const reward = { rule: 'profile_complete', kind: 'once', amount: 20, label: 'پروفایل' }
  fakeServer(() => ({ body: { ...sessionOf('a').user, rewards: [reward] } }))
  await updateProfile({ first_name: 'مینا' })
  expect(useRewardQueue.getState().queue).toMatchObject([reward])
})
