/** Mobile numbers of mainland China, by their first three digits. */
const PHONE_PATTERN = /^(13\d|14[014-9]|15[0-35-9]|16[2567]|17[0-8]|18\d|19[0-35-9])\d{8}$/;

/** The error shown for a phone number; empty if it is valid. */
export function phoneError(tel: string): string {
  if (!tel) return '手机号不能为空';
  return PHONE_PATTERN.test(tel) ? '' : '请输入正确的手机号';
}

/** The error shown for a verification code, which has six digits; empty if it is valid. */
export function codeError(code: string): string {
  if (code.length !== 6) return '验证码位数错误';
  return /^\d{6}$/.test(code) ? '' : '验证码格式错误';
}
