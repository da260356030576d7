/*
 * Feeds objects, JSON texts and a URL to `withoutSecrets` and compares each result with the
 * expected masked copy.
 */
import { expect, test } from 'vitest';
import { withoutSecrets } from './log.ts';

// In the nested JSON, the backslashes before a name are repeated around its mask, so the inner
// text can still be parsed. The number 1234 becomes a quoted text.
test.each([
  [
    { uid: 5, token: 'abc', list: [{ password: 'x', gold: 3 }] },
    { uid: 5, token: '***', list: [{ password: '***', gold: 3 }] },
  ],
  ['{"access_token":"abc","sms_code":1234,"gold":3}', '{"access_token":"***","sms_code":"***","gold":3}'],
  ['{"data":"{\\"token\\":\\"abc\\",\\"a\\":1}"}', '{"data":"{\\"token\\":\\"***\\",\\"a\\":1}"}'],
  ['https://hall/login?uid=5&token=abc&x=1', 'https://hall/login?uid=5&token=***&x=1'],
  [
    { realName: '张三', idcard: '110', telephone: '139', ver_code: '1234', user_pwd: 'x' },
    { realName: '***', idcard: '***', telephone: '***', ver_code: '***', user_pwd: '***' },
  ],
  // Like the rows of configuration tables.
  [Object.assign(Object.create(Object.create(null)), { token: 'abc' }), { token: '***' }],
])('hides secrets in log lines: %j', (given, shown) => {
  expect(withoutSecrets(given)).toEqual(shown);
});
