import { PastCardLine } from '../actions/PastCardLine'

/** Stands where an answer would be blank, because its card can't be drawn from what the server has sent. */
export const UnreadableCard = () => (
  <PastCardLine icon="warn">کارت این جواب توی این نسخهٔ برنامه باز نمی‌شه.</PastCardLine>
)
