// What the student asks the tutor from a problem card. A blank line stands before the problem.

const withProblem = (text: string, question: string) => `${text}\n\nمسئله: ${question}`

export const whereWrongQuestion = (answer: string, question: string) =>
  withProblem(`این مسئله رو حل کردم و جوابم ${answer} شد. کجام اشتباهه؟`, question)

export const unsureQuestion = (answer: string, question: string) =>
  withProblem(`جوابم ${answer} شد. درسته؟ اگه نه، بگو کجاش اشتباهه.`, question)

export function photoQuestion(answer: string | undefined, question: string) {
  const request = 'این عکس حل خودمه. خط به خط بررسیش کن و بگو کجاش درسته و کجاش اشتباهه.'
  return withProblem(answer ? `${request}\n\nجوابی که آخرش گرفتم: ${answer}` : request, question)
}
