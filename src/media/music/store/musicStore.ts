import { create } from 'zustand'
import { isAnotherSounding, leaveSoundTurn, takeSoundTurn } from '../../soundTurn'
import { initMusicDownloads, useMusicDownloads } from '../downloads/musicDownloads'
import { getFocusPlayer } from '../player/focusPlayer'
import type { PlayerError, PlayerTrack } from '../player/playerState'
import { fetchTrackList, reportTrackPlay } from '../tracks/trackApi'
import type { FocusTrack } from '../tracks/trackRecords'
import { cleanTrackTitle } from '../tracks/trackTexts'
import { defaultMusicSettings, type FocusMusicSettings, readMusicSettings, writeMusicSettings } from './musicSettings'
import { createPlayCounter } from './playCounter'

interface FocusMusicState extends FocusMusicSettings {
  playing: boolean
  buffering: boolean
  trackId: string | null
  /** The ids of the tracks that were last started together. */
  queue: string[]
  error: PlayerError | null
  /** The position at the time `positionAt`. While music plays, readers add the time since then. */
  positionMs: number
  durationMs: number
  positionAt: number
}

/** The student's music settings, and what the player is doing. It goes on whichever page is open. */
export const useFocusMusic = create<FocusMusicState>(() => ({
  ...defaultMusicSettings,
  playing: false,
  buffering: false,
  trackId: null,
  queue: [],
  error: null,
  positionMs: 0,
  durationMs: 0,
  positionAt: 0,
}))
const { getState, setState } = useFocusMusic

let hasStarted = false
/** False after a pause, which may come while the music has no line or its fresh links are on their way. */
let isWanted = false

export const isMusicWanted = () => isWanted

function takeTurn() {
  isWanted = true
  takeSoundTurn(music)
}

/** Reads the settings and follows the player. Every screen with music calls it when it mounts; it runs once. */
export function ensureFocusMusic() {
  if (hasStarted) return
  hasStarted = true
  void initMusicDownloads()
  const settings = readMusicSettings()
  setState(settings)
  const player = getFocusPlayer()
  void player.setVolume(settings.volume)
  void player.setShuffle(settings.shuffle)
  void player.setRepeatOne(settings.repeatOne)
  const countPlay = createPlayCounter(id => void reportTrackPlay(id).catch(() => {}))
  player.subscribe(({ playing, buffering, trackId, error, positionMs, durationMs, at }) => {
    countPlay(trackId, playing)
    if (playing !== getState().playing) playing ? takeTurn() : leaveSoundTurn(music)
    setState({ playing, buffering, trackId, error, positionMs, durationMs, positionAt: at })
  })
}

const toPlayerTrack = ({ id, url, title, artist, cover_url }: FocusTrack): PlayerTrack => ({
  id,
  url,
  title: cleanTrackTitle(title),
  artist,
  coverUrl: cover_url,
})

/** The ids of the tracks that the player has, in its own order of indexes. */
let sentIds: string[] = []

/** Gives the player a list, which begins with the given track, or with the first if that isn't in it. */
function sendQueue(tracks: readonly FocusTrack[], startId: string | null | undefined, play: boolean) {
  if (play) takeTurn()
  sentIds = tracks.map(track => track.id)
  const start = tracks.findIndex(track => track.id === startId)
  return getFocusPlayer().setQueue(tracks.map(toPlayerTrack), Math.max(0, start), play)
}

export function startMusicQueue(tracks: readonly FocusTrack[], startId?: string) {
  if (!tracks.length) return
  ensureFocusMusic()
  setState({ queue: tracks.map(track => track.id), buffering: true })
  void sendQueue(tracks, startId, true)
  void getFocusPlayer().setRepeatOne(getState().repeatOne)
}

/** Gives the player the current links of its tracks. The current track starts from its beginning. */
export function refreshMusicQueue(fresh: readonly FocusTrack[], play: boolean) {
  const { queue, trackId } = getState()
  const tracks = queue.flatMap(id => fresh.find(track => track.id === id) ?? [])
  if (tracks.length) void sendQueue(tracks, trackId, play)
}

/** Returns the place of the next track that the device has; -1 without one. */
function nextSavedIndex() {
  const { saved } = useMusicDownloads.getState()
  const current = sentIds.indexOf(getState().trackId ?? '')
  const later = sentIds.findIndex((id, index) => index > current && saved.has(id))
  return later < 0 ? sentIds.findIndex(id => saved.has(id)) : later
}

export const hasSavedTrack = () => nextSavedIndex() >= 0

/** Goes on without a network. Returns false if the queue has no track that the device has saved. */
export function playSavedTrack() {
  const index = nextSavedIndex()
  if (index < 0) return false
  takeTurn()
  void getFocusPlayer().seekToIndex(index)
  return true
}

export function playMusicAgain() {
  takeTurn()
  return getFocusPlayer().play()
}

/** Plays the queue from where it stands. A link that has ended would fail again, so fresh ones are fetched first. */
async function playQueue() {
  if (getState().error === 'expired') {
    takeTurn()
    const list = await fetchTrackList().catch(() => null)
    if (list && getState().error === 'expired') return refreshMusicQueue(list.tracks, isWanted)
    if (!isWanted) return
  }
  await playMusicAgain()
}

/** Pauses, or plays: the queue if there is one, else the given tracks. */
export function toggleMusic(tracks: readonly FocusTrack[]) {
  ensureFocusMusic()
  const { playing, queue } = getState()
  if (playing) pauseMusic()
  else if (queue.length) void playQueue()
  else startMusicQueue(tracks)
}

function pauseMusic() {
  isWanted = false
  void getFocusPlayer().pause()
}

const music = { pause: pauseMusic }

export function nextMusicTrack() {
  takeTurn()
  void getFocusPlayer().next()
}

export function previousMusicTrack() {
  takeTurn()
  void getFocusPlayer().previous()
}

export function seekMusic(positionMs: number) {
  setState({ positionMs, positionAt: Date.now() })
  void getFocusPlayer().seekTo(positionMs)
}

export function stopMusic() {
  isWanted = false
  setState({ queue: [] })
  return getFocusPlayer().stop()
}

function changeSettings(change: Partial<FocusMusicSettings>) {
  setState(change)
  writeMusicSettings(getState())
}

export function setMusicVolume(volume: number) {
  changeSettings({ volume })
  void getFocusPlayer().setVolume(volume)
}

let volumeBeforeMute = defaultMusicSettings.volume

export function toggleMusicMute() {
  const { volume } = getState()
  if (volume > 0) volumeBeforeMute = volume
  setMusicVolume(volume > 0 ? 0 : volumeBeforeMute)
}

export function setMusicShuffle(shuffle: boolean) {
  changeSettings({ shuffle })
  void getFocusPlayer().setShuffle(shuffle)
}

export function setMusicRepeatOne(repeatOne: boolean) {
  changeSettings({ repeatOne })
  void getFocusPlayer().setRepeatOne(repeatOne)
}

export const setOnlyWhileFocusing = (onlyWhileFocusing: boolean) => changeSettings({ onlyWhileFocusing })

export const setMusicMood = (mood: FocusMusicSettings['mood']) => changeSettings({ mood })

/** Called when the timer leaves a running focus round. */
export function holdMusicForPause() {
  // The player may not have begun to play yet what was asked of it.
  if (getState().onlyWhileFocusing && isWanted) pauseMusic()
}

/** Another of the app's players sounds meanwhile, such as a podcast. */
export const isMusicOutdone = () => isAnotherSounding(music)

/** Called when a focus round starts to run. It doesn't cut off a podcast that the student is listening to. */
export function resumeMusicForFocus(tracks: readonly FocusTrack[]) {
  const { onlyWhileFocusing, playing } = getState()
  if (onlyWhileFocusing && !playing && !isMusicOutdone()) toggleMusic(tracks)
}
