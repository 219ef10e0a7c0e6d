import { leagueSchema } from '../../data/records/room'
import { presenceQueryKey } from '../../data/sync/presenceQueryKey'
import { readRoom, sendRoom } from './readRoom'

export const leagueQueryKey = [...presenceQueryKey, 'league'] as const

export const fetchLeague = () => readRoom(leagueSchema, 'league')

export const markLeagueResultSeen = (week: string) => sendRoom('POST', 'league/result/seen', { week })
