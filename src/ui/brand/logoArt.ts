// The logo's drawing space is 120 × 120: ring centre (74, 68), tail joint (54, 68), spark centre (74, 25).

export const tailPath = 'M54 68C50 72 44 75 37 75C25 75 17 66 16 52'
export const sparkPath = 'M74 5C76 17 80 22 89 25C80 28 76 31 74 38C72 31 68 28 59 25C68 22 72 17 74 5Z'
