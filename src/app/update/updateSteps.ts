import type { UpdatePhase } from '@/core/updates/controller/updateStore'
import type { UpdateTarget } from '@/core/updates/controller/updateTarget'
import type { IconName } from '@/ui/icons/iconArt'

export const stepIcons = {
  download: 'download',
  verify: 'shield',
  install: 'phone',
  prepare: 'sparkle',
} as const satisfies Record<string, IconName>

interface UpdateStep {
  icon: IconName
  label: string
}

const download: UpdateStep = { icon: stepIcons.download, label: 'دریافت' }
const nativeSteps = [download, { icon: stepIcons.verify, label: 'بررسی' }, { icon: stepIcons.install, label: 'نصب' }]
const otherSteps = [download, { icon: stepIcons.prepare, label: 'آماده‌سازی' }]

/** The steps of an update, and the index of the one that it is at. */
export function updateStepsOf(kind: UpdateTarget['kind'], phase: UpdatePhase) {
  if (kind !== 'native') return { steps: otherSteps, current: phase === 'applying' ? 1 : 0 }
  const isInstalling = phase === 'installing' || phase === 'awaiting-install'
  return { steps: nativeSteps, current: isInstalling ? 2 : phase === 'verifying' ? 1 : 0 }
}
