/*
 * Checks the validation and masking of identities as plain functions, without a window.
 */
import { expect, test } from 'vitest';
import { identityError, maskedCard, maskedName } from './identityRules.ts';

test.each([
  ['张三', '110101199001011234', ''],
  ['张三', '11010119900101123x', ''],
  ['张三', '110101900101123', ''],
  ['', '110101199001011234', '姓名或证件号不能为空'],
  ['张三', '', '姓名或证件号不能为空'],
  ['张三', '1101011990010112', '您输入身份信息有误'],
  ['张三', '11010119900101123a', '您输入身份信息有误'],
])(
  'the name “%s” with the card number “%s” gets the expected error message, or none if both are valid',
  (name, card, fault) => expect(identityError(name, card)).toBe(fault),
);

test('a verified identity is masked when it is shown', () => {
  // The last character takes two UTF-16 units, so `length` would give four asterisks.
  expect(maskedName('欧阳𠮷')).toBe('***');
  // Ten characters are masked in both formats, so a 15-digit number keeps a single digit at its
  // end.
  expect(['110101199001011234', '110101900101123'].map(maskedCard)).toEqual(['1101**********1234', '1101**********3']);
});
