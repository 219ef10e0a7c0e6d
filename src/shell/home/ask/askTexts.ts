export const homeSampleQuestions = [
  'فرق میتوز و میوز چیه؟',
  'قانون دوم نیوتن رو ساده بگو',
  'از فصل ۲ ازم آزمونک بگیر',
  'آرایه‌های این بیت چیه؟',
  'اسید و باز رو با مثال بگو',
]

/** The learning path's lessons put these prompts into the tutor's composer. */
export const homeAskPrompts = {
  summary: 'فصل ۱ رو خلاصه کن و نکته‌های مهمش رو بگو.',
  quiz: 'از فصل ۱ یه آزمونک ۵ سؤالی ازم بگیر.',
}

/** A text that ends in a space is for the student to finish. */
export const homeAskIdeas = [
  { id: 'explain', label: 'ساده‌ش کن', icon: 'simplify', text: 'این مفهوم رو ساده و با مثال توضیح بده: ' },
  { id: 'summary', label: 'خلاصهٔ فصل', icon: 'summary', text: homeAskPrompts.summary },
  { id: 'konkur', label: 'نکته‌های کنکوری', icon: 'key', text: 'نکته‌های کنکوری فصل ۱ چیه؟' },
] as const
