/*
 * Checks the card game's jackpot by playing a whole day: it reads the score on display, reports a
 * sale, then turns over the cards one by one and compares the coins gained each time.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { countOf } from '../handlers/bagItems.ts';
import { goodsOf } from '../handlers/shop.ts';
import { COINS } from '../items.ts';
import { activities, kinds } from './minigames.flip.ts';

const GOODS_FOR_648 = 108;

test('turning over all cards of a day wins the jackpot shown in the window', () => {
  setClock(new VirtualClock(new Date(2026, 9, 30, 12).getTime()));

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const [activity] = activities;
  const kind = kinds[activity!.act_type]!;
  // The jackpot is read before any card is turned, so the gains are compared with what the player
  // saw at the start.
  const { score } = kind.data(player, activity!, { hall, fields: {} }) as { score: number };
  hall.emitPlayerEvent('sold', player, goodsOf(GOODS_FOR_648)!, 1);

  const gains = Array.from({ length: 18 }, (_, index) => {
    const before = countOf(player, COINS);
    kind.claim!(hall, player, { index } as never);
    return countOf(player, COINS) - before;
  });

  // Exactly one gain reaches the jackpot, and the next check shows that it is the last of the 18.
  expect(gains.filter((gain) => gain >= score)).toHaveLength(1);
  expect(gains.at(-1)).toBeGreaterThanOrEqual(score);
});
