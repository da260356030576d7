import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { requests, tableRequest } from '../../src/table/protocol/requests.ts';
import { beginHand } from '../../testing/localDesk.ts';
import { HallServer } from '../HallServer.ts';

test.each([
  ['can choose their next tiles and see the other hands in a hall on their own machine', false],
  ['can’t do this if other devices can reach the hall', true],
])('players %s', (_, isShared) => {
  setClock(new VirtualClock());
  const { game } = beginHand({ gameId: 1066 }, new HallServer({ isShared }));
  const sent = vi.spyOn(game, 'sendTo');

  const paiData = tileValues('5条');
  const { PRESET_TILES } = requests;
  game.handleRequest(0, PRESET_TILES, tableRequest(PRESET_TILES, { pSite: 0, paiData }).Encode());
  expect(game.hand.wall.draws?.[0]).toEqual(isShared ? undefined : paiData);
  expect(sent).toHaveBeenCalledTimes(isShared ? 0 : 1);
});
