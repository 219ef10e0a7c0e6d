// Each area of the API is a folder with an `area.ts` (see core/area.ts): what it keeps, for all and for each student,
// and its routes. To add one, write it and list it here, after those whose state its seeds read:
//
//     declare module '../core/state' {
//       interface ServerState { library: { books: CatalogBook[] } }
//       interface Account { library: { shelf: string[] } }
//     }
//     export const libraryArea = defineArea({
//       name: 'library',
//       sections: ['catalog', 'shelf'],
//       seed: () => ({ books: seedBooks }),
//       newAccount: () => ({ shelf: [] }),
//       routes: (routes, server) => {
//         routes.put('/me/shelf', async c => {
//           const student = server.signedIn(c)
//           student.library.shelf = (await readBody(c, shelfSchema)).books
//           server.pulse.raise(student, 'shelf')
//           return c.json({ books: student.library.shelf })
//         })
//       },
//     })
//
// Refuse a call with `throw new Refusal(404, 'NOT_FOUND')`; take the time from `server.clock`; charge and grant through
// `server.ledger`. What a call changes is saved before its answer leaves.

import { answersArea } from './answers/area'
import { authArea } from './auth/area'
import { challengeArea } from './challenge/area'
import type { Area } from './core/area'
import { sessionArea } from './core/session'
import { duelArea } from './duel/area'
import { economyArea } from './economy/area'
import { examsArea } from './exams/area'
import { figuresArea } from './figures/area'
import { groupsArea } from './groups/area'
import { guideArea } from './guide/area'
import { homeArea } from './home/area'
import { libraryArea } from './library/area'
import { handoutEditorsArea } from './library/handoutEditors'
import { mediaArea } from './media/area'
import { memoryArea } from './memory/area'
import { noticesArea } from './notices/area'
import { occasionsArea } from './occasions/area'
import { onboardingArea } from './onboarding/area'
import { podcastsArea } from './podcasts/area'
import { pulseArea } from './pulse/area'
import { quizArea } from './quiz/area'
import { readingArea } from './reading/area'
import { roomArea } from './room/area'
import { closingArea } from './room/closeDays'
import { studyArea } from './study/area'
import { telemetryArea } from './telemetry/area'
import { updatesArea } from './updates/area'
import { widgetArea } from './widget/area'
import { zerivuArea } from './zerivu/area'

export const areas: Area[] = [
  closingArea,
  sessionArea,
  authArea,
  onboardingArea,
  libraryArea,
  handoutEditorsArea,
  figuresArea,
  economyArea,
  occasionsArea,
  pulseArea,
  noticesArea,
  homeArea,
  guideArea,
  studyArea,
  roomArea,
  challengeArea,
  groupsArea,
  quizArea,
  readingArea,
  examsArea,
  duelArea,
  memoryArea,
  zerivuArea,
  answersArea,
  mediaArea,
  podcastsArea,
  widgetArea,
  telemetryArea,
  updatesArea,
]
