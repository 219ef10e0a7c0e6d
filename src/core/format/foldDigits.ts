/** Persian digits as ASCII ones. */
export const foldPersianDigits = (text: string) => text.replace(/[۰-۹]/g, digit => `${digit.charCodeAt(0) & 15}`)

/** Also the digits of an Arabic keyboard. */
export const foldDigits = (text: string) => text.replace(/[۰-۹٠-٩]/g, digit => `${digit.charCodeAt(0) & 15}`)
