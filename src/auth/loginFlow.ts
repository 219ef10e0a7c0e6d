import { create } from 'zustand'
import type { BaleDelivery, LoginFlow, OtpRequestAnswer } from './authRecords'

interface LoginFlowState {
  flowId: string | null
  mobile: string | null
  nextStep: LoginFlow['next_step'] | null
  expiresAt: string | null
  /** False when the code was sent through Bale only. */
  otpSent: boolean
  baleDelivery: BaleDelivery | null
  baleLoginUrl: string | null
  returnTo: string
}

interface FlowFields {
  flowId: string
  mobile: string
  nextStep: LoginFlow['next_step']
  expiresAt: string
  otpSent: boolean
  baleDelivery?: BaleDelivery | null
  baleLoginUrl?: string | null
}

interface LoginFlowStore extends LoginFlowState {
  /** The number as typed so far; another number needs another flow. */
  setMobile: (mobile: string) => void
  setFlow: (flow: FlowFields) => void
  setReturnTo: (returnTo: string) => void
  clear: () => void
}

const empty: LoginFlowState = {
  flowId: null,
  mobile: null,
  nextStep: null,
  expiresAt: null,
  otpSent: false,
  baleDelivery: null,
  baleLoginUrl: null,
  returnTo: '/',
}

/** One sign-in from its first page to its last. It is kept in memory only, so a reload begins anew. */
export const useLoginFlowStore = create<LoginFlowStore>()(set => ({
  ...empty,
  setMobile: mobile => set({ mobile, flowId: null }),
  setFlow: flow => set({ baleDelivery: null, baleLoginUrl: null, ...flow }),
  setReturnTo: returnTo => set({ returnTo }),
  clear: () => set(empty),
}))

/** What a code that was just sent changes in the flow. */
export const deliveryFields = (answer: LoginFlow | OtpRequestAnswer) => ({
  expiresAt: answer.expires_at,
  otpSent: answer.otp_sent,
  baleDelivery: answer.bale_delivery,
  baleLoginUrl: answer.bale_login_url,
})
