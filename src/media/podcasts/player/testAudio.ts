/** Behaves as a browser's element: a new source stops it without an event, and a broken one never plays. */
export class FakeAudio extends EventTarget {
  /**
   * The player makes its element itself, so a test finds it here.
   */
  static last: FakeAudio
  static broken = false
  loaded: string[] = []
  paused = true
  ended = false
  error: object | null = null
  currentTime = 0
  duration = Number.NaN
  playbackRate = 1
  preload = ''
  #src = ''
  constructor() {
    super()
    FakeAudio.last = this
  }
  get src() {
    return this.#src
  }
  set src(address: string) {
    this.#src = address
    this.loaded.push(address)
    // No `pause` event goes out here, so a player that counted on one would still show the sound
    // as playing.
    Object.assign(this, { paused: true, ended: false, error: null, currentTime: 0, duration: Number.NaN })
    // Loading ends after the running code, so a `play` straight after a new source finds no
    // duration yet and emits no `playing`.
    queueMicrotask(() => this.arrive())
  }
  arrive() {
    // A report of 0 before the metadata, which must not replace the position that the player
    // holds.
    this.emit('timeupdate')
    if (FakeAudio.broken) return this.breakDown()
    this.duration = 90
    this.emit('loadedmetadata')
  }
  async play() {
    if (this.error) throw new DOMException('', 'NotSupportedError')
    this.paused = false
    this.emit('play')
    if (!Number.isNaN(this.duration)) this.emit('playing')
  }
  pause() {
    if (this.paused) return
    this.paused = true
    this.emit('pause')
  }
  hearTo(seconds: number) {
    this.currentTime = seconds
    this.emit('timeupdate')
  }
  hearToTheEnd() {
    this.hearTo(90)
    this.ended = true
    this.pause()
    this.emit('ended')
  }
  breakDown() {
    this.error = {}
    this.emit('error')
  }
  removeAttribute() {}
  load() {}
  emit = (event: string) => this.dispatchEvent(new Event(event))
}
