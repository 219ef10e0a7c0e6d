/*
 * Composes the tracks. A composer turns a table of chords, and often a melody, into notes placed
 * on silent loops, then filters these, adds echoes and background sounds, and returns one ring; a
 * few are made of background sounds alone. Each composer creates one chance from its id and draws
 * from it for timing, force and noise, so the same id gives the same music, and an extra note or a
 * changed order of calls alters what is drawn later. Since `mix` adds into its first argument and
 * returns it, the order of the mixing steps decides what the echoes contain.
 */
import { bass, bell, electricPiano, feltPiano, guitar, hiss, kick, pad } from './instruments'
import {
  type Chance,
  createChance,
  drifting,
  filtered,
  type Loop,
  makeLoop,
  mix,
  noise,
  place,
  room,
  scaled,
  swell,
} from './loop'
import { birds, brook, crackle, murmur, rain, wind } from './textures'

// Chords are written as notes from low to high, the first being the bass. Times in the scores are in beats.

const chords = (...rows: string[]) => rows.map(row => row.split(' '))

/** Moves a note by up to some milliseconds and a little in force, as a hand does. */
const byHand = (chance: Chance) => ({
  // Notes are only ever delayed, by 0 to 16 ms, and never come early. The force is multiplied by
  // 0.88 to 1.12.
  late: () => 0.016 * chance(),
  force: (force: number) => force * (0.88 + 0.24 * chance()),
})

/** [bar, beat, note, beats that it lasts] */
type Melody = [bar: number, beat: number, note: string, length: number][]

/**
 * A slow beat with electric piano. The eight chords go round three times in 24 bars, about 78
 * seconds. Instruments are written to loops of their own so that they can be filtered and balanced
 * separately.
 */
function nightLofi(id: string): Loop {
  const chance = createChance(id)
  const hand = byHand(chance)
  const beat = 60 / 74
  const score = chords(
    'F2 Ab3 C4 Eb4 G4',
    'Bb1 Ab3 C4 D4 G4',
    'Eb2 G3 Bb3 D4 F4',
    'C2 G3 Bb3 D4 Eb4',
    'Ab1 G3 Bb3 C4 Eb4',
    'G2 F3 Bb3 D4 F4',
    'F2 Ab3 C4 Eb4 G4',
    'Bb1 Ab3 C4 Eb4 F4',
  )
  const bars = 24
  const seconds = bars * 4 * beat
  const [keys, bed, low, drums] = [1, 2, 3, 4].map(() => makeLoop(seconds)) as [Loop, Loop, Loop, Loop]
  // Turns a place in the score into seconds. at(2, 2.62) is 10.62 beats, about 8.6 seconds. Beats
  // may be negative or run past the bar.
  const at = (bar: number, beats: number) => (bar * 4 + beats) * beat

  for (let bar = 0; bar < bars; bar++) {
    const [root = '', ...notes] = score[bar % score.length]!
    for (const [index, note] of notes.entries()) {
      // The chord is rolled upwards: each note comes 20 ms after the one below, plus the delay of
      // the hand. Both strikes of the bar share this roll.
      const roll = 0.02 * index + hand.late()
      place(keys, electricPiano(note, 2.9 * beat, hand.force(0.6)), at(bar, 0) + roll)
      // The second strike falls between the third and the fourth beat, together with the bass and
      // the kick. It is stronger in every other bar.
      place(keys, electricPiano(note, 1.6 * beat, hand.force(bar % 2 ? 0.46 : 0.34)), at(bar, 2.62) + roll)
      place(bed, pad(note, 6 * beat, 0.6, chance), at(bar, -1))
    }
    place(low, bass(root, 2.2 * beat, hand.force(0.8)), at(bar, 0))
    place(low, bass(root, 1.1 * beat, hand.force(0.55)), at(bar, 2.62))
    place(drums, kick(0.62), at(bar, 0))
    place(drums, kick(0.45), at(bar, 2.62))
    for (const beats of [1, 3]) place(drums, hiss(1500, 0.2, 0.006, hand.force(0.4), chance), at(bar, beats) + 0.012)
    // Half 5, for example, is floor(2.5) + 0.62 = 2.62, the same moment as the second kick. A
    // change to one of these numbers needs the other too, or the two drift apart.
    for (let half = 0; half < 8; half++) {
      // The second half of each beat comes late, which makes it swing.
      const beats = Math.floor(half / 2) + (half % 2 ? 0.62 : 0)
      place(drums, hiss(5200, 0.06, 0.004, hand.force(half % 2 ? 0.07 : 0.11), chance), at(bar, beats) + hand.late())
    }
  }
  const melody: Melody = [
    [1, 2, 'G5', 1],
    [1, 3, 'F5', 1],
    [2, 0.62, 'D5', 2.4],
    [4, 1, 'C5', 1],
    [4, 2, 'Eb5', 1],
    [5, 0, 'D5', 2],
    [6, 2.62, 'C5', 1.4],
    [7, 1, 'Bb4', 2.4],
  ]
  // The melody is played in the first and third round of the chords, and the middle one rests. A
  // start must be a multiple of 8, or the notes fall on other chords than they were written for.
  for (const chorus of [0, 16]) {
    for (const [bar, beats, note, length] of melody) {
      place(keys, electricPiano(note, length * beat + 0.5, hand.force(0.42)), at(bar + chorus, beats) + hand.late())
    }
  }
  // Rounded to whole waves, here 93, because a part of a wave would make the volume jump at the
  // seam.
  const tremolo = swell(seconds, Math.round(seconds * 1.2))
  // Only the keys waver and drift, while bass and drums keep their pitch. The number of drifts,
  // 38, must be whole so that the delay is the same at both ends of the ring.
  const warm = filtered(
    drifting(
      scaled(keys, t => 0.86 + 0.14 * tremolo(t)),
      0.0011,
      38,
    ),
    'low',
    2300,
  )
  // This adds into `warm` itself, so `all` and `warm` are one array, and the room on the next line
  // echoes bass and drums along with the keys.
  const all = mix(mix(warm, low, 0.8), filtered(drums, 'low', 4800), 0.62)
  return mix(mix(all, room(warm, 1.6, 0.55), 0.5), crackle(seconds, chance), 0.5)
}

/**
 * A slower beat with felt piano and plucked guitar, 20 bars or about 71 seconds.
 */
function teaLofi(id: string): Loop {
  const chance = createChance(id)
  const hand = byHand(chance)
  const beat = 60 / 68
  const score = chords(
    'G2 B3 D4 F#4 A4',
    'F#2 A3 C#4 E4 A4',
    'E2 G3 B3 D4 F#4',
    'A2 G3 B3 D4 F#4',
    'G2 B3 D4 F#4 A4',
    'B1 A3 D4 F#4 C#4',
    'E2 G3 B3 D4 F#4',
    'A1 G3 B3 C#4 E4',
  )
  const bars = 20
  const seconds = bars * 4 * beat
  const [keys, strings, low, drums] = [1, 2, 3, 4].map(() => makeLoop(seconds)) as [Loop, Loop, Loop, Loop]
  const at = (bar: number, beats: number) => (bar * 4 + beats) * beat
  // Four bars more than two rounds of the score: they lead back to its first chord.
  const chordOf = (bar: number) => score[bar < 16 ? bar % 8 : 4 + (bar % 4)]!

  // Bars 16 to 19 take rows 4 to 7, so the ring closes from the last row to the first.
  for (let bar = 0; bar < bars; bar++) {
    const [root = '', ...notes] = chordOf(bar)
    for (const [index, note] of notes.entries()) {
      // Unlike in a shared roll, each strike draws its own delay here, so the two chords of a bar
      // are never spread in quite the same pattern by design of the timing alone.
      place(keys, feltPiano(note, 4.8 * beat, hand.force(0.46)), at(bar, 0) + 0.028 * index + hand.late())
      place(keys, feltPiano(note, 2.4 * beat, hand.force(0.32)), at(bar, 2.5) + 0.02 * index + hand.late())
    }
    for (const [index, beats] of [1.5, 2, 2.5, 3.5].entries()) {
      // Every fourth bar keeps only the first two plucks, which lets the phrase breathe.
      if (bar % 4 === 3 && index > 1) continue
      // Steps through the chord by twos and shifts with the bar: even bars alternate between two
      // of the four notes, odd bars between the other two.
      const note = notes[(index * 2 + bar) % notes.length]!
      place(strings, guitar(note, 1.8 * beat, hand.force(0.5), chance), at(bar, beats) + hand.late())
    }
    place(low, bass(root, 3 * beat, hand.force(0.75)), at(bar, 0))
    place(drums, kick(0.5), at(bar, 0))
    if (bar % 2) place(drums, kick(0.34), at(bar, 2.5))
    place(drums, hiss(1250, 0.24, 0.01, hand.force(0.32), chance), at(bar, 2) + 0.014)
    // Beats 0 and 2 are left out, as the kick and the deeper brush sound there.
    for (const beats of [0.5, 1, 1.5, 2.5, 3, 3.5]) {
      place(drums, hiss(4600, 0.08, 0.012, hand.force(0.075), chance), at(bar, beats) + hand.late())
    }
  }
  // The guitar is added into `keys` before the drift, so both waver together.
  const warm = filtered(drifting(mix(keys, strings, 0.75), 0.0009, 31), 'low', 4000)
  const all = mix(mix(warm, low, 0.45), filtered(drums, 'low', 5000), 0.5)
  return mix(mix(all, room(warm, 1.9, 0.5), 0.55), crackle(seconds, chance), 0.4)
}

/**
 * Piano alone: broken chords under a melody. The nine chords go round twice in 18 bars, about 70
 * seconds.
 */
function openWindow(id: string): Loop {
  const chance = createChance(id)
  const hand = byHand(chance)
  const beat = 60 / 62
  const score = chords(
    'D2 A2 F#3 A3 E4',
    'B1 F#2 D3 A3 D4',
    'G1 D2 B2 F#3 B3',
    'A1 E2 D3 A3 D4',
    'F#2 D3 A3 D4 E4',
    'G1 D2 B2 A3 D4',
    'E2 B2 G3 B3 F#4',
    'A1 E2 C#3 A3 E4',
    'D2 A2 F#3 A3 D4',
  )
  const bars = 18
  const seconds = bars * 4 * beat
  const piano = makeLoop(seconds)
  const at = (bar: number, beats: number) => (bar * 4 + beats) * beat
  // Positions in the chord for the eight half beats, up and back down. It reads up to position 4,
  // so each row of the score needs five notes.
  const wave = [0, 1, 2, 3, 4, 3, 2, 3]
  for (let bar = 0; bar < bars; bar++) {
    const notes = score[bar % score.length]!
    for (const [half, index] of wave.entries()) {
      // The first note of the bar carries the beat. The others range from 0.33 to 0.42, stronger
      // the higher they lie in the chord.
      const force = hand.force(half === 0 ? 0.5 : 0.3 + 0.03 * index)
      // A note lasts 4.4 seconds, longer than the bar of 3.9, so the chord keeps sounding as if
      // the pedal were held.
      place(piano, feltPiano(notes[index]!, 4.4, force), at(bar, half / 2) + hand.late())
    }
  }
  const melody: Melody = [
    [0, 2, 'F#5', 2],
    [1, 0, 'E5', 1],
    [1, 1, 'D5', 3],
    [2, 2, 'B4', 1],
    [2, 3, 'D5', 1],
    [3, 0, 'E5', 4],
    [4, 2, 'A5', 2],
    [5, 0, 'F#5', 1],
    [5, 1, 'D5', 3],
    [6, 1, 'B4', 1],
    [6, 2, 'D5', 2],
    [7, 0, 'C#5', 4],
  ]
  for (const [bar, beats, note, length] of melody) {
    place(piano, feltPiano(note, length * beat + 2.4, hand.force(0.56)), at(bar, beats) + hand.late())
    // The second time only its first half is played, an octave lower.
    if (bar < 4) {
      // Changes only the digit of the octave: F#5 becomes F#4.
      const lower = note.replace(/\d/, octave => String(Number(octave) - 1))
      place(piano, feltPiano(lower, length * beat + 2.4, hand.force(0.44)), at(bar + 9, beats) + hand.late())
    }
  }
  const soft = filtered(piano, 'low', 4800)
  // The room is computed before `mix` writes into `soft`, so it hears the piano without its own
  // echoes.
  return mix(soft, room(soft, 2.8, 0.45), 0.75)
}

/**
 * A piano waltz in three beats: 32 bars of 2.25 seconds, 72 seconds in all, with the eight chords
 * played four times.
 */
function afterSchoolWaltz(id: string): Loop {
  const chance = createChance(id)
  const hand = byHand(chance)
  const beat = 60 / 80
  const score = chords(
    'F2 A3 C4 E4',
    'D2 A3 C4 F4',
    'Bb1 F3 A3 D4',
    'C2 G3 Bb3 E4',
    'A1 G3 C4 E4',
    'D2 F3 A3 C4',
    'G2 F3 Bb3 D4',
    'C2 F3 Bb3 E4',
  )
  const bars = 32
  const seconds = bars * 3 * beat
  const piano = makeLoop(seconds)
  const at = (bar: number, beats: number) => (bar * 3 + beats) * beat
  for (let bar = 0; bar < bars; bar++) {
    const [root = '', ...notes] = score[bar % score.length]!
    place(piano, feltPiano(root, 3.4 * beat, hand.force(0.5)), at(bar, 0) + hand.late())
    // The bass note takes the first beat and the chord the other two. Every fourth bar leaves out
    // the last chord as a small pause.
    for (const beats of bar % 4 === 3 ? [1] : [1, 2]) {
      for (const note of notes) {
        place(piano, feltPiano(note, 1.9 * beat, hand.force(0.24)), at(bar, beats) + hand.late())
      }
    }
  }
  const melody: Melody = [
    [0, 0, 'C5', 2],
    [0, 2, 'D5', 1],
    [1, 0, 'F5', 3],
    [2, 0, 'D5', 2],
    [2, 2, 'C5', 1],
    [3, 0, 'Bb4', 3],
    [4, 0, 'C5', 1],
    [4, 1, 'E5', 2],
    [5, 0, 'D5', 3],
    [6, 0, 'Bb4', 1],
    [6, 1, 'D5', 1],
    [6, 2, 'F5', 1],
    [7, 0, 'E5', 3],
  ]
  // Bars 16 to 23 have the accompaniment alone. The verse before them is played a little stronger.
  for (const verse of [0, 8, 24]) {
    for (const [bar, beats, note, length] of melody) {
      const force = hand.force(verse === 8 ? 0.5 : 0.42)
      place(piano, feltPiano(note, length * beat + 1.4, force), at(bar + verse, beats) + hand.late())
    }
  }
  const soft = filtered(piano, 'low', 4500)
  return mix(soft, room(soft, 2.4, 0.5), 0.65)
}

/**
 * Rain without music, for 70 seconds. The last filter dulls drops, echoes and noise together.
 */
const rainOnGlass = (id: string) => filtered(rain(70, 0.5, createChance(id)), 'low', 5200)

/**
 * Sparse piano chords over rain. There is no beat: each of the twelve chords has six seconds,
 * which gives 72.
 */
function rainyAfternoon(id: string): Loop {
  const chance = createChance(id)
  const hand = byHand(chance)
  const barSeconds = 6
  const score = chords(
    'A1 E3 C4 G4 B4',
    'F2 C3 A3 E4 G4',
    'C2 G3 E4 B4 D5',
    'G1 D3 B3 E4 A4',
    'D2 A3 F4 C5 E5',
    'F2 C3 A3 E4 G4',
    'A1 E3 C4 G4 B4',
    'E2 B2 G3 D4 A4',
    'F2 C3 A3 E4 C5',
    'G1 D3 A3 C4 E4',
    'C2 G3 E4 D5 G5',
    'E2 B2 G3 D4 B4',
  )
  const seconds = barSeconds * score.length
  const piano = makeLoop(seconds)
  for (const [bar, notes] of score.entries()) {
    for (const [index, note] of notes.entries()) {
      // One offset for each of the five notes, so a row with a sixth would get no valid time. The
      // last note of the last chord starts at 69.4 and lasts 6.5 seconds, so almost 4 seconds of
      // it sound at the beginning of the ring.
      const at = bar * barSeconds + [0, 0.5, 1, 2.2, 3.4][index]!
      place(piano, feltPiano(note, 6.5, hand.force(index ? 0.4 : 0.46)), at + hand.late())
    }
  }
  const far = filtered(piano, 'low', 2800)
  // `scaled` returns a copy, so the room gets the piano at full level. The echoes outweigh the
  // direct sound, which moves the piano away from the listener.
  const music = mix(
    scaled(far, () => 0.75),
    room(far, 3.6, 0.5),
    1,
  )
  // The rain draws from the chance after the piano does, so a changed score gives other raindrops
  // too.
  return mix(music, filtered(rain(seconds, 0.32, chance), 'low', 5000), 0.8)
}

/**
 * Water and birds without music. Both must be given the same length, because `mix` reads the
 * second loop at every place of the first.
 */
function byTheBrook(id: string): Loop {
  const chance = createChance(id)
  return mix(brook(72, chance), birds(72, 13, chance), 0.6)
}

/**
 * Wind and a few birds over faint chords. Four chords go round twice, nine seconds each.
 */
function windInPoplars(id: string): Loop {
  const chance = createChance(id)
  const seconds = 72
  const music = makeLoop(seconds)
  const score = chords('D3 A3 E4', 'G2 D3 B3', 'B2 F#3 D4', 'A2 E3 B3')
  const length = seconds / 8
  for (let bar = 0; bar < 8; bar++) {
    // A chord lasts 15.3 seconds, so it overlaps the next by 6.3. As a pad fades over 4 seconds at
    // each end, no gap opens between them.
    for (const note of score[bar % 4]!) place(music, pad(note, length * 1.7, 0.6, chance), bar * length)
  }
  const soft = filtered(music, 'low', 1800)
  const loop = mix(
    wind(seconds, chance),
    mix(
      scaled(soft, () => 0.35),
      room(soft, 3.5, 0.6),
      0.4,
    ),
  )
  return mix(loop, birds(seconds, 7, chance), 0.4)
}

/**
 * A swinging trio of piano, bass and brushes with voices around it, 28 bars or about 73 seconds.
 */
function cornerCafe(id: string): Loop {
  const chance = createChance(id)
  const hand = byHand(chance)
  const beat = 60 / 92
  const score = chords(
    'G2 F3 Bb3 D4 A4',
    'C2 E3 Bb3 D4 A4',
    'F2 E3 A3 C4 G4',
    'D2 F3 A3 C4 E4',
    'Bb1 F3 A3 D4 F4',
    'A1 G3 C4 E4 G4',
    'G2 F3 Bb3 D4 F4',
    'C2 E3 Bb3 D4 F4',
  )
  const bars = 28
  const seconds = bars * 4 * beat
  const [keys, low, drums] = [makeLoop(seconds), makeLoop(seconds), makeLoop(seconds)]
  const at = (bar: number, beats: number) => (bar * 4 + beats) * beat
  // The last four bars turn back to the beginning.
  const chordOf = (bar: number) => score[bar < 24 ? bar % 8 : 4 + (bar % 4)]!
  for (let bar = 0; bar < bars; bar++) {
    const [root = '', ...notes] = chordOf(bar)
    // The bass plays this root on the last beat to lead into the next chord. The remainder lets
    // bar 27 lead into bar 0, across the seam.
    const next = chordOf((bar + 1) % bars)[0]!
    // The chords alternate between two rhythms: on the beat first, then off it. The second hit of
    // a bar is held longer.
    const hits = bar % 2 ? [0.64, 2.64] : [0, 1.64]
    for (const [hit, beats] of hits.entries()) {
      for (const note of notes) {
        place(keys, feltPiano(note, (hit ? 1.9 : 1.3) * beat, hand.force(0.34)), at(bar, beats) + hand.late())
      }
    }
    place(low, bass(root, 1.9 * beat, hand.force(0.72)), at(bar, 0))
    // Takes the lowest note of the chord above the root and moves it to octave 2: F3 becomes F2.
    place(low, bass(notes[0]!.replace(/\d/, '2'), 0.95 * beat, hand.force(0.5)), at(bar, 2))
    place(low, bass(next, 0.9 * beat, hand.force(0.4)), at(bar, 3))
    for (const beats of [0, 1, 1.64, 2, 3, 3.64]) {
      const isAccent = beats === 1 || beats === 3
      const brush = hiss(2600, isAccent ? 0.26 : 0.16, 0.03, hand.force(isAccent ? 0.13 : 0.07), chance)
      place(drums, brush, at(bar, beats) + hand.late())
    }
  }
  const melody: Melody = [
    [0, 2, 'D5', 0.6],
    [0, 2.64, 'F5', 1.3],
    [1, 1, 'E5', 1.6],
    [2, 0, 'C5', 2.6],
    [3, 1.64, 'A4', 0.6],
    [3, 2.64, 'C5', 1.3],
    [4, 0, 'D5', 2],
    [5, 1, 'C5', 0.6],
    [5, 1.64, 'E5', 1.6],
    [6, 0, 'D5', 1.6],
    [6, 2.64, 'Bb4', 1],
    [7, 0.64, 'A4', 2.4],
  ]
  // Both starts lie in the part where the chords follow the score from its first row, before the
  // closing bars.
  for (const chorus of [0, 16]) {
    for (const [bar, beats, note, length] of melody) {
      place(keys, feltPiano(note, length * beat + 0.6, hand.force(0.46)), at(bar + chorus, beats) + hand.late())
    }
  }
  const soft = filtered(keys, 'low', 4200)
  // Arguments are evaluated from left to right, so bass and drums are already in `soft` when the
  // room reads it, and they are echoed too.
  const band = mix(mix(mix(soft, low, 0.5), filtered(drums, 'low', 4800), 0.8), room(soft, 1.3, 0.5), 0.5)
  return mix(band, murmur(seconds, chance), 0.3)
}

/**
 * A bossa nova on guitar, 32 bars or about 72 seconds.
 */
function secondCup(id: string): Loop {
  const chance = createChance(id)
  const hand = byHand(chance)
  const beat = 60 / 106
  const score = chords(
    'A2 G3 C4 E4 B4',
    'D3 F#3 C4 E4 B4',
    'G2 F#3 B3 D4 A4',
    'E2 G3 B3 D4 F#4',
    'C3 G3 B3 E4 D4',
    'B2 A3 D4 F#4 A4',
    'A2 G3 C4 E4 G4',
    'D3 G3 C4 E4 A4',
  )
  const bars = 32
  const seconds = bars * 4 * beat
  const [strings, low, drums] = [makeLoop(seconds), makeLoop(seconds), makeLoop(seconds)]
  const at = (bar: number, beats: number) => (bar * 4 + beats) * beat
  for (let bar = 0; bar < bars; bar++) {
    // A chord lasts two bars, so the eight rows take 16 bars and are played twice.
    const [root = '', ...notes] = score[Math.floor(bar / 2) % score.length]!
    // The figure of a bossa nova takes two bars.
    for (const beats of bar % 2 ? [0.5, 2, 3.5] : [0, 1.5, 3]) {
      // The strings are struck 6 ms apart, so a chord of four notes is spread over 18 ms.
      for (const [index, note] of notes.entries()) {
        const sound = guitar(note, 1.4 * beat, hand.force(0.36), chance)
        place(strings, sound, at(bar, beats) + 0.006 * index + hand.late())
      }
    }
    place(strings, guitar(root, 2.2 * beat, hand.force(0.5), chance), at(bar, 0))
    place(low, bass(root, 1.8 * beat, hand.force(0.5)), at(bar, 0))
    place(low, bass(root, 1.6 * beat, hand.force(0.4)), at(bar, 2))
    // Plain halves here, without swing. The ones between the beats are stronger.
    for (let half = 0; half < 8; half++) {
      place(drums, hiss(4300, 0.07, 0.015, hand.force(half % 2 ? 0.06 : 0.035), chance), at(bar, half / 2))
    }
  }
  const melody: Melody = [
    [0, 1, 'E5', 2],
    [1, 0, 'D5', 1],
    [1, 1.5, 'C5', 2],
    [2, 1, 'B4', 3],
    [4, 1, 'D5', 2],
    [5, 0, 'B4', 1],
    [5, 1.5, 'A4', 2],
    [6, 1, 'G4', 3],
    [8, 1, 'G4', 1],
    [8, 2.5, 'B4', 1.5],
    [9, 1, 'E5', 3],
    [10, 2, 'D5', 2],
    [11, 1, 'A4', 3],
    [12, 1, 'C5', 2],
    [13, 0, 'B4', 2],
    [14, 0, 'A4', 4],
  ]
  const flute = makeLoop(seconds)
  // The melody spans the 16 bars of a round and is added to the second round only, so the first is
  // left to the accompaniment.
  for (const [bar, beats, note, length] of melody) {
    place(flute, electricPiano(note, length * beat + 0.7, hand.force(0.4)), at(bar + 16, beats) + hand.late())
  }
  const soft = filtered(mix(strings, flute, 0.8), 'low', 3000)
  const band = mix(mix(mix(soft, low, 0.6), filtered(drums, 'low', 4600), 0.7), room(soft, 1.4, 0.5), 0.5)
  return mix(band, murmur(seconds, chance), 0.2)
}

/** Long chords that flow into one another. */
function pads(seconds: number, score: string[][], brightness: number, chance: Chance): Loop {
  // The score is spread evenly over the time. Each chord lasts 1.75 times its share and sounds on
  // under the next, and the last one wraps into the first.
  const loop = makeLoop(seconds)
  const length = seconds / score.length
  for (const [bar, notes] of score.entries()) {
    for (const note of notes) place(loop, pad(note, length * 1.75, brightness, chance), bar * length)
  }
  return loop
}

/**
 * Bright pads with long echoes and a trace of low noise, for 76 seconds at 9.5 for each chord.
 */
function morningMist(id: string): Loop {
  const chance = createChance(id)
  const score = chords(
    'D2 A2 F#3 C#4 E4',
    'B1 F#2 D3 A3 E4',
    'G1 D2 B2 F#3 A3',
    'A1 E2 D3 B3 E4',
    'F#2 C#3 A3 E4',
    'G1 D2 B2 A3 D4',
    'E2 B2 G3 D4 F#4',
    'A1 E2 C#3 B3 E4',
  )
  // The cutoff moves between 1500 and 2800 Hz three times per loop, so the sound opens and closes
  // slowly and is back where it began at the seam.
  const chorus = filtered(pads(76, score, 0.85, chance), 'low', t => 1500 + 1300 * swell(76, 3)(t), 0.6)
  const air = filtered(filtered(noise(76, chance), 'low', 700), 'high', 120)
  return mix(mix(chorus, room(chorus, 4.5, 0.4), 0.9), air, 0.05)
}

/**
 * Darker pads with single bells scattered above them, for 74 seconds.
 */
function quietOrbit(id: string): Loop {
  const chance = createChance(id)
  const seconds = 74
  const score = chords(
    'C2 G2 E3 B3 F#4',
    'A1 E2 C3 G3 B3',
    'F2 C3 A3 E4 G4',
    'G1 D2 B2 F#3 A3',
    'E2 B2 G3 D4',
    'D2 A2 E3 B3',
  )
  const chorus = filtered(pads(seconds, score, 0.75, chance), 'low', 2000, 0.6)
  const bells = makeLoop(seconds)
  const scale = ['E4', 'G4', 'B4', 'D5', 'E5', 'G5', 'B5']
  let step = 2
  // Bells come 1.6 to 4 seconds apart. Stopping a second before the end keeps the last one clear
  // of the first, which sounds at 0.
  for (let at = 0; at < seconds - 1; at += 1.6 + 2.4 * chance()) {
    // Moves by at most two steps and stays within the scale: from 6, a step of 2 would give 8 and
    // is held at 6. Small steps make the random notes sound like a melody.
    step = Math.min(scale.length - 1, Math.max(0, step + Math.round(4 * chance() - 2)))
    place(bells, bell(scale[step]!, 5, 0.5 + 0.4 * chance()), at)
  }
  const far = filtered(bells, 'low', 3500)
  const music = mix(mix(chorus, room(chorus, 4, 0.5), 0.7), far, 0.7)
  // The bells get a longer room of their own, whose echoes are twice as strong as their direct
  // sound.
  return mix(music, room(far, 5, 0.35), 1.4)
}

/**
 * The key is both the name of the written file and the seed of the composer, so renaming a track
 * also changes its random details. A name in `sampled` has to match a key here, or no sample is
 * written for it.
 */
export const tracks: Record<string, (id: string) => Loop> = {
  'shab-emtehan': nightLofi,
  'chay-jozve': teaLofi,
  'panjere-baz': openWindow,
  'bad-az-kelas': afterSchoolWaltz,
  'baran-shishe': rainOnGlass,
  'asr-barani': rainyAfternoon,
  'kenar-juy': byTheBrook,
  'bad-sepidar': windInPoplars,
  'kafe-kuche': cornerCafe,
  'fenjan-dovom': secondCup,
  'meh-sobh': morningMist,
  'madar-aram': quietOrbit,
}

/** The tracks of which students may hear a part before they buy them. */
export const sampled = ['bad-az-kelas', 'asr-barani', 'fenjan-dovom', 'madar-aram']
