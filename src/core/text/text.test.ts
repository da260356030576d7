/*
 * Checks masking and Base64 against literal results, including characters of two, three and four
 * UTF-8 bytes.
 */
import { expect, test } from 'vitest';
import { Base64Util } from './Base64Util.ts';
import { WordFilter } from './WordFilter.ts';

test.each([
  ['xabcdy', 'x****y'],
  ['xabcy', 'x**cy'],
  ['abdab', '**d**'],
  ['cdecd ABCD', 'cdecd ABCD'],
  ['坏人坏', '**坏'],
  ['看 https://a.example/x?y=1 吧ab', '看 ***** 吧**'],
  ['end END_FLG __proto__ 0', 'end END_FLG __proto__ 0'],
  ['', ''],
])('the word filter shows the text "%s" as "%s"', (text, shown) => {
  const filter = new WordFilter();
  // The longest match wins: in 'xabcy' the search goes on to 'c' but falls back to 'ab', so two
  // characters are masked.
  filter.initMap(['ab', 'abcd', '', 'cdef']);
  filter.initMap(['坏人']);
  expect(filter.doString(text)).toBe(shown);
  expect(filter.checkString(text)).toBe(text !== shown);
});

test.each([
  ['', ''],
  ['a', 'YQ=='],
  ['é¥', 'w6nCpQ=='],
  ['麻将', '6bq75bCG'],
  ['🀄', '8J+AhA=='],
])('the text "%s" is encoded in Base64 as "%s"', (text, base64) => {
  expect(Base64Util.base64_encode(text)).toBe(base64);
  expect(Base64Util.base64_decode(base64)).toBe(text);
});

test('decoding skips foreign characters, continues after padding, and rejects invalid UTF-8', () => {
  // After cleaning, 'YQ==6bq75bCG' is split behind its padding into 'YQ==' and '6bq75bCG'.
  expect(Base64Util.base64_decode(' YQ=\n=-6bq7 5bCG\r\n')).toBe('a麻将');
  // '/w==' is the byte 255, which never occurs in UTF-8.
  expect(() => Base64Util.base64_decode('/w==')).toThrow();
});
