/*
 * Puts text into a faked clipboard and compares the parameters that `getClipData` passes to its
 * callback.
 */
import { expect, test } from 'vitest';
import { Base64Util } from '../../core/text/Base64Util.ts';
import { hub } from '../../hub.ts';
import { clipData, INVITATION_PREFIX } from './clipData.ts';

const json = Base64Util.base64_encode('{"t":103,"name":"张"}');

// Values in `extra` override outer ones, so `t` becomes 103 in the second row. Unreadable JSON
// discards all the pairs, even `t=1`. The expected `undefined` means that the callback isn't
// called.
test.each<[string, object | undefined]>([
  [`${INVITATION_PREFIX}a=1&b=&=c&d=x=y`, { a: '1', d: 'x=y' }],
  [`看看这个 ${INVITATION_PREFIX}t=1&extra=${json}`, { t: 103, name: '张', extra: json }],
  [`${INVITATION_PREFIX}t=1&extra={"t=103,channel=7"}`, { t: '103', channel: '7', extra: '{"t=103,channel=7"}' }],
  [`${INVITATION_PREFIX}t=1&extra=***`, { t: '1', extra: '***' }],
  [`${INVITATION_PREFIX}t=1&extra=AAAA`, {}],
  ['a=1', {}],
  ['', undefined],
])('%s', async (clipStr, expected) => {
  hub.GSdkHelper = { getClipStr: async () => ({ code: '0', clipStr }) } as any;
  let read: object | undefined;
  await clipData.getClipData((parameters) => {
    read = parameters;
  });
  expect(read).toEqual(expected);
});
