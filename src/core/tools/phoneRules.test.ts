/*
 * Checks the messages for phone numbers and verification codes, where an empty text means valid.
 */
import { expect, test } from 'vitest';
import { codeError, phoneError } from './phoneRules.ts';

// The first five rejected numbers differ from valid ones only in their prefix; the others have
// twelve digits, a space or ten digits.
test.each([
  ['', '手机号不能为空'],
  ...[
    '14212345678',
    '15412345678',
    '16412345678',
    '17912345678',
    '19412345678',
    '139123456789',
    '139 1234567',
    '1391234567',
  ].map((tel) => [tel, '请输入正确的手机号']),
  ...['13012345678', '14412345678', '15912345678', '16712345678', '17812345678', '18012345678', '19912345678'].map(
    (tel) => [tel, ''],
  ),
])('the phone number "%s" causes the error "%s" (empty if it is valid)', (tel, fault) => {
  expect(phoneError(tel)).toBe(fault);
});

// Length is checked first, so `12a456` gets as far as the format check.
test.each([
  ['1234567', '验证码位数错误'],
  ['12a456', '验证码格式错误'],
  ['123456', ''],
])('the verification code "%s" causes the error "%s" (empty if it is valid)', (code, fault) => {
  expect(codeError(code)).toBe(fault);
});
