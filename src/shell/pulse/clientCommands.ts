import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { whenSessionClaimed } from '@/core/owner/accountOwner'
import { getSeenClientCommands, markClientCommandSeen } from '@/core/owner/clientCommands'
import { getStudyDeviceId } from '@/core/owner/deviceId'
import { reloadApp } from '@/core/owner/reloadApp'
import { buildStorageReport } from '@/core/owner/storageReport'
import { runPreLogoutHooks, wipeLocalData, wipeScopes } from '@/core/owner/wipe'
import { canReadStored } from '@/core/storage/localStore'

// Client commands let the server tell this device to wipe its local data or to report what it stores.

const commandsSchema = z
  .array(z.object({ id: z.string(), kind: z.string(), scopes: z.array(z.string()).nullish() }))
  .nullable()
type ClientCommand = NonNullable<z.infer<typeof commandsSchema>>[number]

const shortestPauseMs = 300_000

let isRunning = false

/** Runs the commands that this device has not run yet. It never rejects. */
export async function runClientCommands(): Promise<void> {
  // What the browser refuses to remember would be run again at every start.
  if (isRunning || !canReadStored()) return
  isRunning = true
  let hasWiped = false
  try {
    const seen = getSeenClientCommands()
    const commands = commandsSchema.parse(await apiFetch('/api/v1/me/client/commands')) ?? []
    const fresh = commands.filter(({ id }) => !seen.has(id))
    for (const command of fresh) {
      if (command.kind === 'wipe') {
        await wipe(command)
        hasWiped = true
      }
      markClientCommandSeen(command.id)
      await report(command).catch(() => {})
    }
  } catch {
  } finally {
    isRunning = false
  }
  // A page that was wiped stores nothing any more, so it is replaced even if a later command failed.
  if (hasWiped) reloadApp()
}

async function wipe({ scopes }: ClientCommand) {
  await runPreLogoutHooks()
  await wipeLocalData(wipeScopes.filter(scope => scopes?.includes(scope)))
}

async function report({ id, kind }: ClientCommand) {
  const body = { device_id: getStudyDeviceId(), kind, command_id: id, report: await buildStorageReport() }
  await apiFetch('/api/v1/me/client/reports', { method: 'POST', body })
}

/** Runs the commands now, and again when the page becomes visible, at most every five minutes. Returns its cleanup. */
export function watchClientCommands(): () => void {
  let lastRun = Number.NEGATIVE_INFINITY
  let isOver = false
  const check = async () => {
    if (document.hidden || Date.now() - lastRun < shortestPauseMs) return
    lastRun = Date.now()
    await whenSessionClaimed()
    if (!isOver) await runClientCommands()
  }
  void check()
  document.addEventListener('visibilitychange', check)
  return () => {
    isOver = true
    document.removeEventListener('visibilitychange', check)
  }
}
