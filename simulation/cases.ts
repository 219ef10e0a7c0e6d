// Days on which minutes have been lost or invented, each with the minutes that the student really studied.
import type { Happening } from './liveDay'

/**
 * The minutes follow from the happenings, so whoever moves a press must work out `studied` again,
 * and `counted` too where it is given. `counted` is for a day on which the server's own rule leads
 * to another number. In the countdown case she ends the round at minute 25 after 24 minutes, but
 * the phone is offline until 130. The laptop's copy has run its full 45 minutes by 46, so its end
 * is the first one.
 */
export interface Case {
  /**
   * Tells the day as a story, in which "she" is the student. Neighbouring cases often differ in
   * one clause only, and that clause is the point of the case. The first three all have 24 minutes
   * of study and differ in what follows the end on the phone: the laptop runs on, it falls asleep
   * at 30, or the phone is back online at 30 instead of 130.
   */
  name: string
  /**
   * Whole minutes from each press that starts or resumes to the one that stops, on whichever
   * device, added up over all rounds of the day. A screen that runs on unattended adds nothing.
   * After an unanswered question the time counts up to the question, without the minutes of
   * waiting: asked at 51, resumed at 80 and paused at 100 makes 50 + 20 = 70. Half a minute is
   * rounded up, so 20 + 34.5 stands as 55.
   */
  studied: number
  /**
   * Each entry holds the minute, the device, what happens and, for a state that lasts, its length
   * in minutes. The last number is no end time: `[10, 'phone', 'offline', 141]` lasts until 151,
   * one minute after the press at 150. What `button` does depends on the timer at that moment: it
   * starts, pauses, resumes or answers the question. States may overlap, as with the laptop that
   * is offline from 10 to 92 and asleep from 11 to 90. Entries stand in order of time.
   */
  happenings: Happening[]
  /** What the server counts instead, if that is known and accepted. */
  counted?: number
}

/**
 * Small shifts can turn a case into another one. A stopwatch started at 1 asks at 51 and waits
 * five minutes, so a press at 52 is an answer and the round counts through, while one at 80 comes
 * too late and resumes it. Where no mode is chosen first, a round runs for 25 minutes: 1 to 21 and
 * 31 to 56 make 45. A press on a cut-off device must fall within its offline time, as the laptop's
 * end at 60.5 does, just before it is back at 61.
 */
export const cases: Case[] = [
  {
    name: 'a stopwatch is ended on the offline phone, and runs on unattended on the laptop',
    studied: 24,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 120],
      [25, 'phone', 'end'],
    ],
  },
  {
    name: 'a stopwatch is ended on the offline phone while the laptop sleeps',
    studied: 24,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 120],
      [25, 'phone', 'end'],
      [30, 'laptop', 'asleep', 80],
    ],
  },
  {
    name: 'a stopwatch is ended on the offline phone, which is online again while the laptop still runs',
    studied: 24,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 20],
      [25, 'phone', 'end'],
    ],
  },
  {
    name: 'a stopwatch is paused on the offline phone, and runs on unattended on the laptop',
    studied: 8,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [7, 'phone', 'offline', 51],
      [9, 'phone', 'button'],
    ],
  },
  {
    name: 'a countdown is ended on the offline phone, and runs on unattended on the laptop',
    studied: 24,
    // The server counts only the first end of a round.
    counted: 45,
    happenings: [
      [0, 'laptop', 'countdown'],
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 120],
      [25, 'phone', 'end'],
    ],
  },
  {
    name: 'an offline phone stops at an unanswered question, and the round is ended later',
    studied: 50,
    happenings: [
      [0, 'phone', 'stopwatch'],
      [1, 'phone', 'button'],
      [10, 'phone', 'offline', 120],
      [80, 'phone', 'end'],
    ],
  },
  {
    name: 'an offline phone stops at an unanswered question, and the round is ended in the morning',
    studied: 50,
    happenings: [
      [600, 'phone', 'stopwatch'],
      [601, 'phone', 'button'],
      [610, 'phone', 'offline', 660],
      [1200, 'phone', 'end'],
    ],
  },
  {
    name: 'an offline phone stops at an unanswered question, and the app is closed and opened before the end',
    studied: 50,
    happenings: [
      [0, 'phone', 'stopwatch'],
      [1, 'phone', 'button'],
      [10, 'phone', 'offline', 120],
      [70, 'phone', 'closed', 5],
      [80, 'phone', 'end'],
    ],
  },
  {
    name: 'an offline phone stops at an unanswered question, and she goes on later',
    studied: 70,
    happenings: [
      [0, 'phone', 'stopwatch'],
      [1, 'phone', 'button'],
      [10, 'phone', 'offline', 180],
      [80, 'phone', 'button'],
      [100, 'phone', 'button'],
    ],
  },
  {
    name: 'a round is paused on the laptop; the offline phone ends its copy and begins another one',
    studied: 45,
    happenings: [
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 80],
      [21, 'laptop', 'button'],
      [30, 'phone', 'end'],
      [31, 'phone', 'button'],
    ],
  },
  {
    name: 'a round is paused on the laptop; the offline phone, which never heard of it, does a whole one',
    studied: 45,
    happenings: [
      [0, 'phone', 'offline', 90],
      [1, 'laptop', 'button'],
      [21, 'laptop', 'button'],
      [30, 'phone', 'button'],
    ],
  },
  {
    name: 'a round is paused and ended on the laptop; the phone, offline since the pause, goes on with it',
    studied: 25,
    happenings: [
      [1, 'laptop', 'button'],
      [6, 'laptop', 'button'],
      [8, 'phone', 'offline', 80],
      [10, 'laptop', 'end'],
      [30, 'phone', 'button'],
    ],
  },
  {
    name: 'the question is answered on the laptop; the offline phone, which only watched, ends the round',
    studied: 90,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 120],
      [52, 'laptop', 'button'],
      [91, 'phone', 'end'],
    ],
  },
  {
    name: 'the question is answered on the phone; the offline laptop, which stood still, ends the round',
    studied: 90,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'laptop', 'offline', 82],
      [52, 'phone', 'button'],
      [91, 'laptop', 'end'],
    ],
  },
  {
    name: 'the question is answered on the phone; the offline laptop, which slept, ends the round',
    studied: 90,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'laptop', 'offline', 82],
      [11, 'laptop', 'asleep', 79],
      [52, 'phone', 'button'],
      [91, 'laptop', 'end'],
    ],
  },
  {
    name: 'a countdown runs out on the offline laptop, while she has paused it and gone on with it on the phone',
    studied: 35,
    happenings: [
      [0, 'laptop', 'countdown'],
      [1, 'laptop', 'button'],
      [2, 'laptop', 'offline', 78],
      [11, 'phone', 'button'],
      [60, 'phone', 'button'],
      [85, 'phone', 'end'],
    ],
  },
  {
    name: 'the laptop stops at an unanswered question; she goes on two hours later on the offline phone',
    studied: 100,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 240],
      [150, 'phone', 'button'],
    ],
  },
  {
    name: 'the laptop stops at an unanswered question; she goes on on the phone, which is online a minute later',
    studied: 100,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [10, 'phone', 'offline', 141],
      [150, 'phone', 'button'],
    ],
  },
  {
    name: 'a round is paused on the laptop and resumed on the phone; the offline laptop, where it still stands, ends it',
    studied: 55,
    happenings: [
      [0, 'laptop', 'stopwatch'],
      [1, 'laptop', 'button'],
      [21, 'laptop', 'button'],
      [23, 'laptop', 'offline', 38],
      [26, 'phone', 'button'],
      [60.5, 'laptop', 'end'],
    ],
  },
  {
    name: 'a round is resumed on the phone, which gets no answer to that, and is paused on the laptop',
    studied: 28,
    happenings: [
      [0, 'phone', 'stopwatch'],
      [1, 'phone', 'button'],
      [10, 'phone', 'button'],
      [20, 'phone', 'sending unheard', 40],
      [21, 'phone', 'button'],
      [40, 'laptop', 'button'],
    ],
  },
  {
    name: 'a round is resumed on the phone, which gets no answer to that; the laptop ends it and begins another one',
    studied: 53,
    happenings: [
      [0, 'phone', 'stopwatch'],
      [1, 'phone', 'button'],
      [10, 'phone', 'button'],
      [20, 'phone', 'sending unheard', 60],
      [21, 'phone', 'button'],
      [40, 'laptop', 'end'],
      [45, 'laptop', 'button'],
      [70, 'laptop', 'end'],
    ],
  },
  {
    name: 'the question is answered on the phone, which gets no answer to that, and the round is paused on the laptop',
    studied: 69,
    happenings: [
      [0, 'phone', 'stopwatch'],
      [1, 'phone', 'button'],
      [50, 'phone', 'sending unheard', 40],
      [52, 'phone', 'button'],
      [70, 'laptop', 'button'],
    ],
  },
]
