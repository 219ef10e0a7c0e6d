// What a simulated device uses of the app. `appCode.ts` makes one script of it.
export { QueryClient } from '@tanstack/react-query'
export { claimAccountOwner } from '@/core/owner/accountOwner'
export { changeTask, savePreferences, saveRoutine, saveTask, setTimerMode } from '@/study/data/store/studyActions'
export { shownTimer, useStudyStore } from '@/study/data/store/studyStore'
export { startStudyEngine, syncStudyNow } from '@/study/data/sync/studyEngine'
export { endRound, finishTimerPhase } from '@/study/data/timer/finishPhase'
export { confirmCheckin, pauseTimer, setTimerPhase, startTimer } from '@/study/data/timer/timerActions'
export { isTimerDue, nextCheckin, timerElapsedSeconds } from '@/study/data/timer/timerEngine'
