import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { fetchPasswordStatus, requestReauthCode } from '@/auth/accountApi'
import { describeAuthError, readErrorCode } from '@/auth/authApi'
import { restartOtpAutofill } from '@/auth/code/otpAutofill'
import { sessionQuery, useSessionCache } from '@/auth/session/sessionQuery'
import { ApiError } from '@/core/api/apiError'
import type { Session } from '@/core/session/records'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { useMounted } from '@/ui/activity/useMounted'
import { showToast } from '@/ui/toast/toast'
import { passwordStatusQuery } from './passwordStatus'

/** A change of the fixed password, with the values that it was started with, so that it can be repeated. */
interface PasswordChange {
  kind: 'save' | 'off'
  send: () => Promise<Session>
  doneText: string
  onFailure: (error: unknown) => void
}

/**
 * Sends a change. When the server wants to know first who is asking, a code is sent by SMS and the change waits: show
 * the code's step while `waiting` is set, and call `repeat` once the code was right.
 */
export function usePasswordChange(onDone: () => void) {
  const client = useQueryClient()
  const session = useSessionCache()
  const [running, setRunning] = useState<PasswordChange['kind'] | null>(null)
  const [waiting, setWaiting] = useState<PasswordChange | null>(null)
  const mounted = useMounted()

  const run = async (change: PasswordChange) => {
    setRunning(change.kind)
    try {
      session.set(await sendOrFindDone(change))
      await client.refetchQueries({ queryKey: passwordStatusQuery.queryKey })
      onDone()
      showToast.success(change.doneText)
    } catch (error) {
      // A student who has left the page sees no field, and would wonder about a code.
      if (!mounted.current) showToast.error(describeAuthError(error))
      else if (needsCode(error)) await askForCode(change)
      else change.onFailure(error)
    }
    setRunning(null)
  }

  /**
   * When the answer is lost, this finds out whether the server has made the change all the same. Another try would be
   * refused, because the password that the student types as the current one is the old one by then.
   */
  const sendOrFindDone = async (change: PasswordChange): Promise<Session> => {
    const before = client.getQueryData(passwordStatusQuery.queryKey)
    try {
      return await change.send()
    } catch (error) {
      const status = isOutcomeUnknown(error) && (await fetchPasswordStatus().catch(() => null))
      const shown = client.getQueryData(sessionQuery.queryKey)
      const isDone = status && (status.enabled !== before?.enabled || status.changed_at !== before.changed_at)
      if (!isDone || !shown) throw error
      return { ...shown, password_enabled: status.enabled }
    }
  }

  const askForCode = async (change: PasswordChange) => {
    try {
      // An earlier code that the phone still holds would be filled in, and refused.
      restartOtpAutofill()
      await requestReauthCode()
      setWaiting(change)
    } catch (error) {
      showToast.error(describeAuthError(error))
    }
  }

  return {
    running,
    run,
    waiting,
    cancel: () => setWaiting(null),
    repeat: () => {
      setWaiting(null)
      if (waiting) void run(waiting)
    },
  }
}

const needsCode = (error: unknown) =>
  error instanceof ApiError && readErrorCode(error.body) === 'REAUTHENTICATION_REQUIRED'
