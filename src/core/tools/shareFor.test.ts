/*
 * Checks which parameters `shareFor` puts in an invitation's link on the mini-game platform, using
 * a fake share helper that records them.
 */
import { afterEach, expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { shareFor } from './shareFor.ts';

/**
 * A copy, because the tests change the shared `env` itself.
 */
const originalEnv = { ...env };
afterEach(() => void Object.assign(env, originalEnv));

test.each([
  [
    'an invitation on the mini-game platform contains its activity and the player',
    { act_id: 9, act_type: 51 },
    { uid: 500001, act_type: '51', act_id: 9 },
  ],
  ['an invitation on the mini-game platform gets no additional parameters if it belongs to no activity', undefined, {}],
])('%s', (_, activity, expected) => {
  const queries: object[] = [];
  env.miniGame = true;
  setSession({ myUid: 500001 });
  // `push` returns the new length, 1, so the helper reports an opened invitation.
  hub.shareHelper = { doShare: (_point: number, query: object) => queries.push(query) > 0 } as never;
  shareFor({ isValid: true }, { point: 16, activity }, () => {});
  expect(queries).toStrictEqual([expected]);
});
