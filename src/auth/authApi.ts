import { queryOptions, useQuery } from '@tanstack/react-query'
import { getDistributionChannel, isNativePlatform, platformName } from '@/core/android/platform'
import { ApiError, describeError } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import { isRecord } from '@/core/api/readBody'
import { sessionSchema } from '@/core/session/records'
import { readPendingInviteCode } from '@/economy/pendingCodes'
import { campaignOfferSchema, loginFlowSchema, otpRequestAnswerSchema, studyRoomHereSchema } from './authRecords'
import { readSignupSource } from './gifts/signupSource'

type LoginPlatform = 'web' | 'ios' | 'android' | 'bazaar' | 'myket'

const postPublic = (path: string, body: object) => apiFetch(path, { method: 'POST', auth: 'public', body })

interface LoginStart {
  mobile: string
  platform?: LoginPlatform
  campaign: string | null
}

export async function startLogin({ mobile, platform, campaign }: LoginStart) {
  const source = { ...readSignupSource(), ...(readPendingInviteCode() && { invite: true }) }
  const answer = await postPublic('/api/v1/auth/login/start', {
    mobile,
    client_kind: isNativePlatform() ? 'native' : 'web',
    platform,
    campaign: campaign ?? undefined,
    source: Object.keys(source).length > 0 ? source : undefined,
  })
  return loginFlowSchema.parse(answer)
}

export const loginWithPassword = async (flowId: string, password: string) =>
  sessionSchema.parse(await postPublic('/api/v1/auth/login/password', { flow_id: flowId, password }))

export const verifyLoginCode = async (flowId: string, code: string) =>
  sessionSchema.parse(await postPublic('/api/v1/auth/login/otp/verify', { flow_id: flowId, code }))

export const requestLoginCode = async (flowId: string) =>
  otpRequestAnswerSchema.parse(await postPublic('/api/v1/auth/login/otp/request', { flow_id: flowId }))

/** Null when no such code is active. */
export async function fetchCampaignOffer(code: string) {
  try {
    const path = `/api/v1/campaign-offers/${encodeURIComponent(code)}`
    const answer = await apiFetch(path, { auth: 'public', timeoutMs: 20_000 })
    return campaignOfferSchema.parse(answer)
  } catch (error) {
    if (error instanceof ApiError && error.status === 404) return null
    throw error
  }
}

export const fetchStudyRoomHere = async () =>
  studyRoomHereSchema.parse(await apiFetch('/api/v1/public/study-room', { auth: 'public' })).here

const campaignOfferQueryKey = (code: string) => ['campaign-offer', code] as const

/** Shared by everything that looks up a code. `staleTime` says how old an answer may be. */
export const campaignOfferQuery = (code: string) =>
  queryOptions({
    queryKey: campaignOfferQueryKey(code),
    queryFn: () => fetchCampaignOffer(code),
    staleTime: 300_000,
    retry: false,
    // Offline it fails at once rather than keep the student waiting.
    networkMode: 'always',
  })

/** The offer behind a code; null when there is none, undefined while it is not known. */
export const useCampaignOffer = (code: string | null) =>
  useQuery({ ...campaignOfferQuery(code ?? ''), enabled: Boolean(code) })

export async function getLoginPlatform(): Promise<LoginPlatform> {
  if (!isNativePlatform()) return 'web'
  if (platformName() === 'ios') return 'ios'
  const channel = await getDistributionChannel()
  return channel === 'bazaar' || channel === 'myket' ? channel : 'android'
}

const authErrorTexts: Partial<Record<string, string>> = {
  AUTHENTICATION_REQUIRED: 'نشست شما تمام شده است. دوباره وارد شوید.',
  INVALID_CREDENTIALS: 'شماره همراه یا رمز واردشده درست نیست.',
  INVALID_MOBILE: 'شماره همراه معتبر وارد کنید.',
  INVALID_LOGIN_FLOW: 'این مرحله منقضی شده است. دوباره از ابتدا وارد شوید.',
  INVALID_OTP: 'کد واردشده صحیح نیست.',
  INVALID_OR_EXPIRED_OTP: 'کد واردشده صحیح نیست یا منقضی شده است.',
  OTP_EXPIRED: 'کد منقضی شده است. یک کد تازه بگیرید.',
  OTP_DELIVERY_UNAVAILABLE: 'ارسال کد موقتاً ممکن نیست. دوباره تلاش کنید.',
  OTP_RATE_LIMITED: 'تعداد درخواست‌ها زیاد است؛ کمی بعد دوباره تلاش کنید.',
  RATE_LIMITED: 'تعداد درخواست‌ها زیاد است؛ کمی بعد دوباره تلاش کنید.',
  CSRF_VALIDATION_FAILED: 'درخواست امن تأیید نشد؛ صفحه را تازه کنید.',
  PROFILE_INCOMPLETE: 'ابتدا اطلاعات تحصیلی خود را تکمیل کنید.',
  INVALID_PROFILE: 'اطلاعات پروفایل را بررسی کنید.',
  REAUTHENTICATION_REQUIRED: 'برای این تغییر، تأیید دوباره لازم است.',
  PASSWORD_POLICY: 'رمز باید حداقل ۸ حرف و غیرقابل حدس باشد.',
  INVALID_PASSWORD: 'رمز انتخابی باید حداقل ۸ حرف و غیرقابل حدس باشد.',
  PASSWORD_LENGTH_INVALID: 'رمز عبور باید بین ۸ تا ۱۲۸ کاراکتر باشد.',
  PASSWORD_TOO_COMMON: 'این رمز عبور بیش از حد ساده یا قابل حدس است. رمز دیگری انتخاب کنید.',
  PASSWORD_CONTAINS_MOBILE: 'رمز عبور نباید شامل شماره موبایل شما باشد.',
  PASSWORD_INVALID_CHARACTERS: 'رمز عبور شامل کاراکتر نامعتبر است.',
  MOBILE_REQUIRED: 'برای ارسال کد، شماره همراه لازم است.',
  SERVICE_UNAVAILABLE: 'سرویس موقتاً در دسترس نیست. دوباره تلاش کنید.',
}

/** The Persian text for a failed sign-in or account call. */
export function describeAuthError(error: unknown): string {
  if (error instanceof ApiError) {
    const text = authErrorTexts[readErrorCode(error.body)]
    if (text) return text
    if (error.status === 429) return authErrorTexts.RATE_LIMITED!
    if (error.status >= 500) return authErrorTexts.SERVICE_UNAVAILABLE!
  }
  return describeError(error, 'خطایی رخ داد. دوباره تلاش کنید.')
}

/** Returns the server's code for a failure, such as INVALID_OTP. */
export function readErrorCode(body: unknown): string {
  if (!isRecord(body)) return ''
  const code = isRecord(body.error) ? (body.error.code ?? body.code) : body.code
  return typeof code === 'string' ? code : ''
}
