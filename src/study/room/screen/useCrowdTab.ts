import { useState } from 'react'
import { type CrowdTab, readCrowdTab, writeCrowdTab } from '../data/crowdTab'

/** Whether the student looks at everybody's race or at a group. The device remembers it. */
export function useCrowdTab() {
  const [crowd, setCrowd] = useState(readCrowdTab)

  /** Without a group id, the group that was chosen last stays chosen. */
  function choose(tab: CrowdTab['tab'], groupId: string | null = crowd.groupId) {
    const next = { tab, groupId }
    setCrowd(next)
    writeCrowdTab(next)
  }
  return { ...crowd, choose }
}

export type CrowdTabState = ReturnType<typeof useCrowdTab>
