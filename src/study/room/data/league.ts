import { leagueSchema } from '../../data/records/room'
import { readRoom, sendRoom } from './readRoom'
import { presenceQueryKey } from './roomQueries'

export const leagueQueryKey = [...presenceQueryKey, 'league'] as const

export const fetchLeague = () => readRoom(leagueSchema, 'league')

export const markLeagueResultSeen = (week: string) => sendRoom('POST', 'league/result/seen', { week })
