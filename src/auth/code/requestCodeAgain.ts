import { ApiError } from '@/core/api/apiError'
import { getLoginPlatform, readErrorCode, requestLoginCode, startLogin } from '../authApi'
import { readPendingCampaign } from '../gifts/campaignCode'
import { deliveryFields } from '../loginFlow'

/**
 * Has another code sent. The server ends a flow when its code has been right, also if the answer was lost on the way. Then
 * a new flow begins for the same number.
 */
export async function requestCodeAgain(flowId: string, mobile: string) {
  try {
    return { flowId, ...deliveryFields(await requestLoginCode(flowId)) }
  } catch (error) {
    if (!(error instanceof ApiError) || readErrorCode(error.body) !== 'INVALID_LOGIN_FLOW') throw error
  }
  const platform = await getLoginPlatform().catch(() => undefined)
  const flow = await startLogin({ mobile, platform, campaign: readPendingCampaign() })
  // A student with a password gets a code only when it is asked for.
  const sent = flow.next_step === 'otp' ? flow : await requestLoginCode(flow.flow_id)
  return { flowId: flow.flow_id, ...deliveryFields(sent) }
}
