const one = String.raw`\p{Extended_Pictographic}(?:\uFE0F|\p{Emoji_Modifier})?`

/** The source of a pattern for one emoji, which may be several joined ones. It needs the flag "u". */
export const emojiSource = `${one}(?:\\u200D${one})*`
