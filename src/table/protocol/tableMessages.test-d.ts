import { test } from 'vitest';
import { defineSteps } from '../client/steps.ts';
import { common } from './common.ts';
import { i8 } from './layouts.ts';
import { requests, tableRequest } from './requests.ts';
import type { MessageId, MessageOf } from './TableMessages.ts';

// This file is never run. `npm run check` compiles it and reports every `@ts-expect-error` above a line that compiles.

test('the compiler rejects requests with a misspelled name, unknown fields or values of the wrong type', () => {
  tableRequest(requests.OPT_JIA_PIAO, { pSite: 1, piao: 2 });
  // @ts-expect-error: misspelt message
  tableRequest(requests.OPT_JIAPIAO, { pSite: 1, piao: 2 });
  // @ts-expect-error: misspelt field
  tableRequest(requests.OPT_JIA_PIAO, { psite: 1, piao: 2 });
  // @ts-expect-error: wrong type
  tableRequest(requests.OPT_JIA_PIAO, { pSite: '1', piao: 2 });
  // @ts-expect-error: a number in place of a name
  tableRequest(115, { pSite: 1, piao: 2 });
  // @ts-expect-error: misspelt field within a list
  common.encode(common.OPT_CHU_PAI, { pSite: 1, paiArr: [{ paival: 11 }] });
});

test('the compiler rejects steps that read fields which their table message doesn’t have', () => {
  defineSteps(common, { OPT_SHOW_LEFT: { play: (_client, { pai_leavenum }) => pai_leavenum - 1 } });
  // @ts-expect-error: misspelt message
  defineSteps(common, { OPT_SHOWLEFT: {} });
  // @ts-expect-error: the message doesn't have this field
  defineSteps(common, { OPT_SHOW_LEFT: { play: (_client, { pSite }) => pSite } });

  const play = (_client: object, { pSite }: MessageOf<typeof common.OPT_HAIDI_LAO>) => pSite;
  defineSteps(common, { OPT_HAIDI_LAO: { play } });
  // @ts-expect-error: a function for another message
  defineSteps(common, { DING_ZHUANG: { play } });
});

test('the compiler rejects steps that read fields which their hall message doesn’t have', () => {
  defineSteps(common, { coinsPaid: { play: (_client, { players }) => players.length } });
  // @ts-expect-error: misspelt message
  defineSteps(common, { coinPaid: {} });
  // @ts-expect-error: the message doesn't have this field
  defineSteps(common, { coinsPaid: { play: (_client, { player }) => player } });
});

test('the compiler knows that a game’s own messages replace those with the same id', () => {
  const messages = common.with({ BIRDS: [301, { bird: i8 }], OPT_READY: { pSite: i8 } }).without('CHAN');
  messages.BIRDS satisfies MessageId<{ bird: typeof i8 }>;
  // @ts-expect-error: `BIRDS` has the id of this message
  messages.LAZHUANG_START;
  // @ts-expect-error: removed message
  messages.CHAN;
  // @ts-expect-error: this game's message has fewer fields
  messages.layouts.OPT_READY.juShu;
});
