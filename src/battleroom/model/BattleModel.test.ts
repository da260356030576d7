/*
 * Checks how `BattleModel` tells the player from a bot when ids of the hall and the battle rooms
 * coincide.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { contentOf } from '../net/schema.ts';
import { BattleModel } from './BattleModel.ts';

test('a bot whose id in the battle rooms is the player’s id in the hall isn’t taken for the player', () => {
  setSession({ myUid: 2 });
  const people = [
    { id: 2, openid: '' },
    { id: 3, openid: '?2' },
  ];
  const pinfos = people.map((dbinfo, index) => ({ dbinfo, chair: index + 1 }));

  const model = new BattleModel();
  model.join(contentOf('S2c_All_join', { pinfos }).pinfos);
  // '?2' loses its question mark and becomes 2, which equals `myUid`, so the second chair, index
  // 1, is the player's own.
  expect(model.own).toBe(1);
  expect(new Set(model.players.map(({ uid }) => uid)).size).toBe(2);
});
