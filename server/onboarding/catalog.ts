// The school system as onboarding asks for it, with the ids that profiles and books refer to.

interface Major {
  id: number
  name: string
  display_name: string
}
interface Group extends Major {
  majors: Major[]
}
interface Field extends Major {
  groups: Group[]
}
interface Branch extends Major {
  majors: Major[]
  fields: Field[]
}

const major = (id: number, name: string, display_name: string): Major => ({ id, name, display_name })

const gradeNames = ['اول', 'دوم', 'سوم', 'چهارم', 'پنجم', 'ششم', 'هفتم', 'هشتم', 'نهم', 'دهم', 'یازدهم', 'دوازدهم']

export const gradeIdOf = (number: number) => 100 + number

export const grades = gradeNames.map((display_name, index) => ({
  id: gradeIdOf(index + 1),
  number: index + 1,
  display_name,
  grade_level_id: index < 6 ? 1 : index < 9 ? 2 : 3,
  requires_major: index >= 9,
}))

export const branches: Branch[] = [
  {
    ...major(1, 'nazari', 'نظری'),
    majors: [
      major(301, 'riazi', 'ریاضی و فیزیک'),
      major(302, 'tajrobi', 'علوم تجربی'),
      major(303, 'ensani', 'ادبیات و علوم انسانی'),
    ],
    fields: [],
  },
  {
    ...major(2, 'fani', 'فنی و حرفه‌ای'),
    majors: [],
    fields: [
      {
        ...major(21, 'sanat', 'صنعت'),
        groups: [
          {
            ...major(211, 'bargh', 'برق و رایانه'),
            majors: [
              major(311, 'shabake', 'شبکه و نرم‌افزار رایانه'),
              major(312, 'electronic', 'الکترونیک'),
              major(313, 'electrotechnic', 'الکتروتکنیک'),
              major(314, 'mechatronic', 'مکاترونیک'),
            ],
          },
          {
            ...major(212, 'mechanic', 'مکانیک'),
            majors: [
              major(321, 'khodro', 'مکانیک خودرو'),
              major(322, 'mashin_abzar', 'ماشین‌ابزار'),
              major(323, 'tasisat', 'تأسیسات مکانیکی'),
              major(324, 'sanaye_felezi', 'صنایع فلزی'),
              major(325, 'sanaye_choob', 'صنایع چوب و مبلمان'),
              major(326, 'chap', 'چاپ'),
              major(327, 'nasaji', 'صنایع نساجی'),
              major(328, 'metalurgy', 'متالورژی'),
            ],
          },
        ],
      },
      {
        ...major(22, 'khadamat', 'خدمات'),
        groups: [
          { ...major(221, 'salamat', 'بهداشت و سلامت'), majors: [major(331, 'koodak', 'تربیت کودک')] },
          {
            ...major(222, 'bazargani', 'بازرگانی و امور اداری'),
            majors: [major(332, 'hesabdari', 'حسابداری'), major(333, 'bazaryabi', 'بازاریابی و فروش')],
          },
        ],
      },
      {
        ...major(23, 'keshavarzi', 'کشاورزی'),
        groups: [
          {
            ...major(231, 'keshavarzi', 'کشاورزی'),
            majors: [
              major(341, 'baghi', 'امور باغی'),
              major(342, 'dami', 'امور دامی'),
              major(343, 'ghazayi', 'صنایع غذایی'),
            ],
          },
        ],
      },
      {
        ...major(24, 'honar', 'هنر'),
        groups: [
          {
            ...major(241, 'honar', 'هنر'),
            majors: [
              major(351, 'graphic', 'فتوگرافیک'),
              major(352, 'memari', 'معماری داخلی'),
              major(353, 'lebas', 'طراحی و دوخت'),
              major(354, 'animation', 'پویانمایی'),
            ],
          },
        ],
      },
    ],
  },
  {
    ...major(3, 'kardanesh', 'کاردانش'),
    majors: [],
    fields: [
      {
        ...major(31, 'sanat', 'صنعت'),
        groups: [
          {
            ...major(311, 'fanavari', 'فناوری اطلاعات'),
            majors: [
              major(361, 'barname', 'برنامه‌نویسی'),
              major(362, 'mohtava', 'تولید محتوای الکترونیکی'),
              major(363, 'web', 'طراحی صفحات وب'),
            ],
          },
        ],
      },
      {
        ...major(32, 'khadamat', 'خدمات'),
        groups: [
          {
            ...major(321, 'gardeshgari', 'گردشگری'),
            majors: [major(371, 'ashpazi', 'هتلداری و آشپزی'), major(372, 'tour', 'راهنمای گردشگری')],
          },
        ],
      },
    ],
  },
  {
    ...major(4, 'maaref', 'معارف'),
    majors: [major(304, 'maaref', 'علوم و معارف اسلامی')],
    fields: [],
  },
]

export const onboardingCatalog = { school: { grades, branches }, konkur: { grades: [], branches: [] } }

const majors = branches.flatMap(branch => [
  ...branch.majors,
  ...branch.fields.flatMap(field => field.groups.flatMap(group => group.majors)),
])
export const isMajor = (id: number) => majors.some(major => major.id === id)

/** For seeds: the id behind a major's key, such as tajrobi. */
export function majorIdOf(name: string) {
  const found = majors.find(major => major.name === name)
  if (!found) throw new Error(`There is no major ${name}`)
  return found.id
}
