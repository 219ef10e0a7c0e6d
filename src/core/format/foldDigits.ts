/** Converts Persian digits to ASCII digits. */
export const foldPersianDigits = (text: string) => text.replace(/[۰-۹]/g, digit => `${digit.charCodeAt(0) & 15}`)

/** Converts both Persian digits and those of an Arabic keyboard to ASCII digits. */
export const foldDigits = (text: string) => text.replace(/[۰-۹٠-٩]/g, digit => `${digit.charCodeAt(0) & 15}`)
