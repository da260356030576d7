import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { localDesk } from '../../testing/localDesk.ts';
import type { BattleDesk } from './BattleDesk.ts';

const time = setClock(new VirtualClock());

test('a player who chooses no tiles for the exchange in time gives away those that the client recommends', () => {
  const desk = localDesk({ gameId: 4148, rule: [1, 0, 0, 0, 0] });
  desk.beginHand();

  const { hand, givenTiles } = desk.game as unknown as { hand: any; givenTiles: BattleDesk['givenTiles'] };
  Object.assign(hand, { banker: 1, turn: 1 });
  hand.wall.draws = { 0: tileValues('中中中中 2679筒 5578万 4条') };
  for (let step = 0; step < 300 && !givenTiles.has(0); step++) time.advance(100);
  expect(givenTiles.get(0)).toEqual(tileValues('4条 26筒'));
  desk.stop();
});
