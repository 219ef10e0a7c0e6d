import type { GuideScreen } from './guideRecords'

/** The screens that have tours, in the order in which the tours are listed, with their names. */
export const tourScreenLabels: Record<GuideScreen, string> = {
  home: 'خانه',
  zerivu: 'dazo',
  library: 'کتابخونه',
  focus: '«مطالعه»',
  room: 'اتاق مطالعه',
  reader: 'یه کتاب',
  profile: 'پروفایل',
}

export const tourScreenOrder = Object.keys(tourScreenLabels) as GuideScreen[]
