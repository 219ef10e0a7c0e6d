import { beforeEach, expect, test } from 'vitest'
import { readPendingGroupCode, readPendingInviteCode } from '@/economy/pendingCodes'
import { readPendingCampaign } from './campaignCode'
import { findUntoldGiftCode } from './giftLink'
import { captureLinkCodes, dropKeptInvitations } from './linkCodes'
import { captureSignupSource, readSignupSource } from './signupSource'
import { markGiftCodesTold, readToldGiftCodes } from './toldGifts'

const app = 'https://app.example/'

beforeEach(() => localStorage.clear())

test.each([
  ['c=MEHR_1405', 'mehr_1405', null],
  ['campaign=۱۴۰۵-x', '1405-x', null],
  ['c=-bad', 'earlier', null],
  ['ref=mina_24', null, 'MINA_24'],
  ['ref=mina_24&c=mehr', 'mehr', 'MINA_24'],
])('a link with %s leaves the campaign %s and the invite %s', (query, campaign, invite) => {
  captureLinkCodes(`${app}?c=earlier`)
  captureLinkCodes(`${app}?${query}`)
  expect([readPendingCampaign(), readPendingInviteCode()]).toEqual([campaign, invite])
})

test('a signed-in student is told of a gift link once, and never of an own or a group invitation', () => {
  captureLinkCodes(`${app}?ref=MINA_24`)
  expect(findUntoldGiftCode('mina_24')).toBe(null)
  expect(findUntoldGiftCode(undefined)).toBe('MINA_24')
  markGiftCodesTold(['MINA_24'])
  expect(findUntoldGiftCode(undefined)).toBe(null)

  captureLinkCodes(`${app}?ref=SARA_11&group=ABCDEFGH`)
  expect([...readToldGiftCodes()]).toEqual(['mina_24', 'sara_11'])
  markGiftCodesTold(Array.from({ length: 19 }, (_, index) => `code-${index}`))
  expect([...readToldGiftCodes()].slice(0, 2)).toEqual(['sara_11', 'code-0'])
})

test('an invitation leaves the URL once it is kept, and a reload does not bring it back', () => {
  history.replaceState(null, '', '/?group=ABCDEFGH&duel=nonsense#/study')
  captureLinkCodes()
  dropKeptInvitations()
  expect([readPendingGroupCode(), location.search, location.hash]).toEqual(['ABCDEFGH', '?duel=nonsense', '#/study'])
})

const captured = (query: string, referrer = '', agent = '') => {
  captureSignupSource(`${app}welcome?${query}`, referrer, agent)
  return readSignupSource()
}

test('the first visit that tells where the student comes from is kept for good', () => {
  expect(captured('')).toEqual({ landing: '/welcome' })
  expect(captured('utm_medium=poster')).toEqual({ landing: '/welcome' })
  expect(captured('utm_source=school')).toEqual({ landing: '/welcome', utm_source: 'school' })
  expect(captured('utm_source=other')).toMatchObject({ utm_source: 'school' })
})

test.each([
  ['fbclid=1&gclid=2', '', '', { click_id: 'gclid' }],
  ['', 'https://app.example/other', '', {}],
  ['', 'https://blog.example/post?user=7#top', '', { referrer: 'https://blog.example/post' }],
  ['', 'android-app://com.example.reader/x', '', { referrer: 'android-app://com.example.reader' }],
  ['src_ref=javascript:1&src_page=/books', '', 'Mobile FBAN/x', { site_page: '/books', in_app: 'facebook' }],
])('a visit with "%s" from "%s" by "%s"', (query, referrer, agent, source) => {
  expect(captured(query, referrer, agent)).toEqual({ landing: '/welcome', ...source })
})
