import { enterLaunchStage, setLaunchNote, setLaunchShare } from '../../launch/launchProgress'
import { wait } from '../../time/wait'

const steps = 20

/** Plays the stages of an update without doing anything, so that somebody can look at them. */
export async function playLaunchPreview(preview: string) {
  enterLaunchStage('check')
  await wait(900)
  if (preview === 'offline') setLaunchNote('offline')
  if (preview === 'native') setLaunchNote('native-required')
  if (preview !== 'download' && preview !== 'slow') return
  enterLaunchStage('download', { bytes: 1_340_000 })
  for (let step = 1; step <= steps; step++) {
    await wait(preview === 'slow' ? 700 : 160)
    setLaunchShare(step / steps)
  }
  enterLaunchStage('apply')
  await wait(500)
}
