export const whomToCall = 'به ۱۲۳ زنگ بزن، و اگه قرص زیاد یا چیز خطرناکی خوردی، همین الان به ۱۱۵.'

/**
 * Ends the answer to a message that no lesson was found for. It may have been about something else, and no list of words
 * recognizes everyone who needs help.
 */
export const ifHurt = `اگه حرفت دربارهٔ درس نیست و چیزی آزارت می‌ده، به یه بزرگ‌تری که بهش اعتماد داری بگو یا ${whomToCall}`
