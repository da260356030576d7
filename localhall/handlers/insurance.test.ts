/*
 * Checks the refund of lost hands by feeding losses straight into the `played` event and comparing
 * the player's coins and cards before and after. Each loss replaces the stored one, so the order
 * of losing, refunding and resending matters.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { HallServer } from '../HallServer.ts';
import { COINS } from '../items.ts';
import { addItems, countOf } from './bagItems.ts';
import { events, refundLoss, resendRefund } from './insurance.ts';

const [ROOM, INSURANCE_CARD] = [1014, 906];

/** Creates a player with insurance cards. `lose` ends a hand in which they lose this many coins. */
function insuredPlayer() {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  addItems(hall, player, [{ prop_id: INSURANCE_CARD, prop_num: 10 }]);
  // The event handler reads just the room of the desk and the score, so a bare object can stand in
  // for a desk.
  const lose = (coins: number) => events.played!(hall, player, { room: ROOM } as never, -coins);
  return { hall, player, lose };
}

test('insurance cards refund a part of each lost hand, but only once', () => {
  const { hall, player, lose } = insuredPlayer();
  const refund = () => {
    const [coins, cards] = [countOf(player, COINS), countOf(player, INSURANCE_CARD)];
    refundLoss(hall, player, ROOM, COINS);
    return { coins: countOf(player, COINS) - coins, usedCards: cards - countOf(player, INSURANCE_CARD) };
  };

  lose(4800);
  // The first refund returns 2880 of 4800 coins, or 60%, and sets the stored loss to 0, so the
  // second is refused.
  expect([refund(), refund()]).toEqual([
    { coins: 2880, usedCards: 2 },
    { coins: 0, usedCards: 0 },
  ]);
  lose(1000);
  expect(refund()).toEqual({ coins: 600, usedCards: 1 });
});

test('a player who returns to the settlement of a hand learns that its loss has already been refunded', () => {
  const { hall, player, lose } = insuredPlayer();
  lose(4800);
  refundLoss(hall, player, ROOM, COINS);

  // Spying starts after the refund, whose own push would otherwise be counted.
  const push = vi.spyOn(hall, 'push');
  resendRefund(hall, player.user_id);
  expect(push.mock.calls).toEqual([[player.user_id, Hall.lossRefunded, { add_prop_num: 2880 }]]);

  // A new loss resets the stored refund to 0, so resending pushes nothing and the count stays at
  // one.
  lose(4800);
  resendRefund(hall, player.user_id);
  expect(push).toHaveBeenCalledTimes(1);
});
