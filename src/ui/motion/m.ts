// What moves with springs, presence or gestures is drawn with these: <m.div variants={fadeUp} initial="hidden"
// animate="show">. Their engine arrives a moment after the page (MotionRoot), so they are still until then.
// For a mere press take the class press-96, for an endless loop the classes of the global sheet: both cost nothing.
export { AnimatePresence } from 'motion/react'
export * as m from 'motion/react-m'
