// What moves with springs, presence or gestures is drawn with these: <m.div variants={fadeUp} initial="hidden"
// animate="show">. Their engine is heavy, and comes with the first screen that has some; the home screen has none.
// For a mere press take the class press-96, for an endless loop the classes of the global sheet: both cost nothing.
export { AnimatePresence, motion as m } from 'motion/react'
