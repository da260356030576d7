/*
 * Plays whole hands of both pair games and checks the final scores, then sets up one position by
 * hand to check a single move. The virtual clock is installed once for all tests here, so the
 * bots' thinking times pass only when a test advances it.
 */
import { expect, test } from 'vitest';
import { idsOf } from '../../src/cards/rules/cardIds.ts';
import { pokerHandType } from '../../src/cards/rules/patterns.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { beginHand, localDesk } from '../../testing/localDesk.ts';
import { Tricks } from './Tricks.ts';

const time = setClock(new VirtualClock());

/** A team wins three times as much if its players finish first and second. */
const BEST_PLACES = 3;

test.each([
  ['cards', 4124, 16],
  ['tiles', 4143, 64],
])('in the team game with %s, hands end, and partners win the same limited amount', (_, gameId, maxMultiple) => {
  for (let hand = 0; hand < 20; hand++) {
    let end: number[] | undefined;
    const settle = (scores: number[]) => {
      end = scores;
      return scores;
    };
    const desk = localDesk({ gameId, settle });
    desk.isBot = () => true;
    desk.beginHand();
    const game = desk.game as any;
    // Stops as soon as `settle` has stored the scores. If a hand hangs for 2000 virtual seconds,
    // `end` stays undefined and the checks below fail.
    for (let second = 0; second < 2000 && !end; second++) time.advance(1000);

    // With tiles, a player can also play alone, and then settles with each of the three others.
    if (game.landlord >= 0) {
      const opponentScore = -end![game.landlord]! / 3;
      expect(end!.toSpliced(game.landlord, 1)).toEqual([opponentScore, opponentScore, opponentScore]);
      continue;
    }

    const [one, two, three, four] = end!;
    // Partners sit opposite each other, so [2, -2, 2, -2] passes: neighbours cancel out, and seats
    // 0 and 2 match.
    expect([one! + two!, one, two]).toEqual([0, three, four]);
    expect(Math.abs(one!)).toBeLessThanOrEqual(BEST_PLACES * maxMultiple);
  }
});

test('a bot beats its partner’s tile if the only tile of the next opponent might do so', () => {
  const { game } = beginHand({ gameId: 4143 });
  // Seat 1 is to play on its partner's tile from seat 3, while seat 2, the next opponent, holds
  // just one tile.
  const hands = [[4, 5], [12, 15, 33], [14], [2, 3]].map((values) => idsOf(values));
  game.hands = hands;
  game.tricks = new Tricks(game.game, game.ranks, hands, 1);
  game.tricks.last = { res: pokerHandType._1_0, num: 1, minpai: 11, site: 3 };

  game.playForTurn();
  expect(game.tricks.shown[1].cards[0].paiVal).toBe(15);
});
