declare module '../core/state' {
  interface ServerState {
    groups: { groups: Group[] }
  }
}

export interface Group {
  id: string
  name: string
  emoji: string
  code: string
  created_at: number
  /** The earliest first, who is the owner. */
  members: GroupMembership[]
  goal_hours: number
  /** The Saturday's midnight that began the week whose goal is being counted. */
  week: number
  /**
   * What each account was paid for this week's goal, or null while the group hasn't reached it. A member who hasn't
   * studied enough yet stands here with 0.
   */
  paid: Record<string, number> | null
  /** What the reached goal pays each member. The owner may have set another goal since. */
  reward: number
}

export interface GroupMembership {
  /** Names the member in answers. Even a member whose name is hidden can be removed. */
  id: string
  account: string
  joined_at: number
  /** Seconds that the member had studied in the week of joining. They don't count for the group. */
  earlier_seconds: number
}
