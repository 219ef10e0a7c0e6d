/*
 * Words the message that a student sends to a friend and the steps that explain the invitation.
 * Both depend on whether the app came from a store and on whether the two rewards are equal, and
 * they take their amounts from the caller.
 */
import { installStoreLabels, installStorePages } from '@/core/android/installStores'
import type { InstallStore } from '@/core/android/platform'
import { toPersianDigits } from '@/core/format/persian'
import type { EconomyConfig, InviteInfo } from '../economyRecords'

// The two rewards may differ. No text may then promise the friend what only the inviter gets.

export interface InviteShareMessage {
  text: string
  url: string
  /** The address that the code card shows and copies. */
  link: string
}

/** An app that came from a store sends the friend to that store, where a link can't carry the code. */
export function inviteShareMessage(info: InviteInfo, store: InstallStore | null): InviteShareMessage {
  const mine = toPersianDigits(info.inviter_velmor)
  const theirs = toPersianDigits(info.invitee_velmor)
  // Written from the sender to the friend: "you" is the invitee and "I" the inviter. Rewards of 20
  // and 10 promise the friend 10.
  const promise =
    mine === theirs ? `هر دومون ${mine} ولمور هدیه می‌گیریم.` : `تو ${theirs} ولمور هدیه می‌گیری و من ${mine} ولمور.`
  const url = store ? installStorePages[store] : info.link
  // A store page knows nothing of the inviter, so this text has to explain where the code is typed
  // in. The link's text adds the code merely as a second way.
  const text = store
    ? `با ولمور درس بخون! از ${installStoreLabels[store]} نصبش کن و موقع ثبت‌نام «کد هدیه یا دعوت داری؟» رو بزن و کد ${info.code} رو بنویس؛ ${promise}`
    : `با ولمور درس بخون! با لینک من بیای، ${promise} کد دعوت: ${info.code}`
  return { text, url, link: url }
}

interface InviteStep {
  title: string
  note: string
}

const whereToSend = 'با دکمهٔ بالا، توی بله، تلگرام یا هر جا که دوستت هست'
const linkNote = 'لینک کد تو رو با خودش داره؛ یا کدت رو موقع ثبت‌نام وارد می‌کنه'
const everyFriend = 'برای هر دوستی که بیاد، دوباره'

export function inviteSteps(invite: EconomyConfig['invite'], isFromStore: boolean): InviteStep[] {
  const { activation_questions: questions, activation_days: days } = invite
  const mine = toPersianDigits(invite.inviter_velmor)
  const theirs = toPersianDigits(invite.invitee_velmor)
  // Used only where `questions` is above 0; otherwise the inviter needn't wait for the friend's
  // activity.
  const afterQuestions = `وقتی ${toPersianDigits(questions)} تا سؤال بپرسه، ${mine} ولمور هم به تو می‌رسه`
  // The final step when no questions are required, as both rewards then come together.
  const bothAtOnce = {
    title:
      mine === theirs ? `هر دوتون ${mine} ولمور هدیه می‌گیرید` : `تو ${mine} ولمور و دوستت ${theirs} ولمور هدیه می‌گیرید`,
    note: everyFriend,
  }

  // Here the friend installs the app and enters the code by hand, so the link isn't mentioned.
  if (isFromStore) {
    return [
      { title: 'کدت رو بفرست', note: whereToSend },
      { title: 'دوستت ولمور رو نصب می‌کنه و کدت رو می‌نویسه', note: 'موقع ثبت‌نام «کد هدیه یا دعوت داری؟» رو می‌زنه' },
      questions > 0
        ? { title: `دوستت همون اول ${theirs} ولمور می‌گیره`, note: `${afterQuestions}؛ ${everyFriend}` }
        : bothAtOnce,
    ]
  }
  const send = { title: 'لینکت رو بفرست', note: whereToSend }
  if (questions <= 0) return [send, { title: 'دوستت با لینک تو وارد ولمور می‌شه', note: linkNote }, bothAtOnce]
  // The friend is paid on joining, the inviter after the questions. With 3 questions and 2 days
  // the last note adds that they must fall on 2 different days; with 1 day that part is left out.
  return [
    send,
    { title: `دوستت وارد می‌شه و همون اول ${theirs} ولمور می‌گیره`, note: linkNote },
    {
      title: afterQuestions,
      note: days > 1 ? `سؤال‌ها تو ${toPersianDigits(days)} روز مختلف؛ ${everyFriend}` : everyFriend,
    },
  ]
}
