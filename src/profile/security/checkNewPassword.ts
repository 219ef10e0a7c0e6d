/** What the app itself can tell is wrong with a new password. Only the first mistake is named. */
export function checkNewPassword(password: string, repeated: string): { password?: string; repeated?: string } {
  if (password.length < 8) return { password: 'رمز باید حداقل ۸ حرف باشد.' }
  if (password.length > 128) return { password: 'رمز نباید بیشتر از ۱۲۸ حرف باشد.' }
  return password === repeated ? {} : { repeated: 'تکرار رمز یکسان نیست.' }
}
