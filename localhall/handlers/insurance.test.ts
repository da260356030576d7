import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import { COINS } from '../items.ts';
import { addItems, countOf } from './bagItems.ts';
import { events, refundLoss } from './insurance.ts';

const [ROOM, INSURANCE_CARD] = [1014, 906];

test('insurance cards refund a part of each lost hand, but only once', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  addItems(hall, player, [{ prop_id: INSURANCE_CARD, prop_num: 10 }]);

  const lose = (coins: number) => events.played!(hall, player, { room: ROOM } as never, -coins);
  const refund = () => {
    const [coins, cards] = [countOf(player, COINS), countOf(player, INSURANCE_CARD)];
    refundLoss(hall, player, ROOM, COINS);
    return { coins: countOf(player, COINS) - coins, usedCards: cards - countOf(player, INSURANCE_CARD) };
  };

  lose(4800);
  expect([refund(), refund()]).toEqual([
    { coins: 2880, usedCards: 2 },
    { coins: 0, usedCards: 0 },
  ]);
  lose(1000);
  expect(refund()).toEqual({ coins: 600, usedCards: 1 });
});
