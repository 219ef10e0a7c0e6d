/**
 * The elements that guided tours point at. A screen marks one with `coachAttr(id)`; a sheet takes the id as its `coach`
 * prop, and a tab or a list row as its `anchor` prop. If two elements have the same id, the visible one is used. A tour
 * skips a step whose element is missing.
 */
export const coachTargets = {
  // Home
  'home.stats': 'the two balances at the top',
  'home.today': "today's flame and week",
  'wallet.velmor': 'the velmor pill of the two balances',
  'wallet.velmor.sheet': 'the sheet that this pill opens',
  // Navigation bar and side rail
  'nav.study': 'the study tab',
  'nav.ai': 'the button that opens the tutor',
  // Tutor
  'zerivu.mode': 'the switch between lesson and counsel',
  'zerivu.composer': 'the composer',
  'zerivu.teacher': 'the teacher picker',
  'zerivu.book': 'the book picker',
  // Library
  'library.tabs': 'the two tabs of the library',
  'library.tab.explore': 'the tab of the books to explore',
  'library.explore': 'the books in that tab',
  // Study
  'study.switch': "the plan's side of the switch between plan and timer",
  'study.timer': "the timer's side of it",
  'focus.mode': 'the choice of timer',
  'focus.controls': 'what is studied, and the start button',
  'focus.music': 'the way to the music',
  'focus.crowd': 'the way to the study room',
  // Study room
  'room.me': "the student's own desk",
  'room.games': 'league, challenge and duel',
  'room.board': "today's board",
  // Reader
  'reader.ask': 'the button that asks the tutor about the page',
  'reader.read': 'the button that marks the page as read',
  'reader.pages': 'the page number, which opens the list of pages',
  'reader.more': 'the button for more tools',
  'reader.page': 'the page itself',
  'reader.tool.note': 'the note tool',
  'reader.tool.snapshot': 'the tool that cuts out a part of the page',
  'reader.capture.ask': 'the ask button of a part that was cut out',
  // Profile
  'profile.room': 'the card of the room',
  'profile.week': 'the card of the week',
  'profile.invite': 'the row that invites friends',
  'profile.help': 'the row that opens the guides',
}

export type CoachTarget = keyof typeof coachTargets
