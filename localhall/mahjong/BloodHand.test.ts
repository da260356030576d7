/*
 * Bots play whole hands on seeded walls, and the first two tests check what has to hold after each
 * of them. The later tests cover single rules: they call the exchange functions directly, or write
 * tiles into the seats before `begin` and then answer for the players.
 */
import { expect, test } from 'vitest';
import { receiverOf } from '../../src/table/blood/swapRoutes.ts';
import { COPIED_FLAG, handOf, suitsByLength, wonTilesOf } from '../../src/table/board/Board.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { playOut } from '../../testing/playOut.ts';
import { BloodHand, tilesToGive } from './BloodHand.ts';
import { FlowHand } from './FlowHand.ts';
import { seededRandom } from './seededRandom.ts';
import { shuffled } from './Wall.ts';

/**
 * `undrawnTiles` is 0 so that a hand can use up the wall, which the check for `tilesLeft` below
 * relies on.
 */
const rules = { chow: false, winOnDiscard: true, undrawnTiles: 0 };

/** Lets bots play a whole hand. */
function playHand(HandClass: typeof BloodHand, seed: number): BloodHand {
  const hand = new HandClass(seed % 4, { tiles: shuffled(SUITED_VALUES, seededRandom(seed)) }, rules, () => {});
  hand.deal();
  // This has to come before `begin`, because the moves offered to a player depend on the suit they
  // have given up. Here it is their shortest one.
  for (const seat of hand.board.seats) seat.givenUpSuit = suitsByLength(handOf(seat).map(({ value }) => value))[0]!;
  hand.begin();
  playOut(hand);
  return hand;
}

test('every hand of a blood battle ends, all payments add up to 0, and no tile is lost', () => {
  const names = new Set<string>();
  const winners = [0, 0, 0, 0];
  for (let seed = 1; seed <= 60; seed++) {
    const hand = playHand(BloodHand, seed);
    for (const payment of hand.payments) {
      for (const name of payment.names) names.add(name);
      expect(payment.scores.reduce((sum, score) => sum + score, 0)).toBe(0);
    }
    // Counts hands by their number of wins. Index 3 is the highest, because a hand ends when fewer
    // than two players are active.
    winners[hand.winners.length]!++;
    expect(new Set(hand.winners).size).toBe(hand.winners.length);
    const { seats } = hand.board;
    const onTable = seats.flatMap((own) => [
      ...handOf(own),
      ...own.discards,
      ...own.melds.flatMap((meld) => meld.tiles),
    ]);
    // If several players win on the same tile, it is on the table once for each of them, so there can be more than 108
    // tiles.
    expect(onTable.length + hand.tilesLeft).toBeGreaterThanOrEqual(108);
  }

  expect(winners[3]).toBeGreaterThan(10);
  for (const name of ['刮风', '下雨', '平胡']) expect(names).toContain(name);
});

test('a blood battle in which winners play on lasts until the wall is empty, and winners keep their hands', () => {
  let repeatWins = 0;
  for (let seed = 1; seed <= 20; seed++) {
    const hand = playHand(FlowHand, seed);
    expect(hand.tilesLeft).toBe(0);
    const { seats } = hand.board;
    // A kong also counts as 3 here, although it has four tiles: a player with one kong and no
    // other meld holds 10 tiles.
    for (const { melds, ...own } of seats) expect(handOf({ melds, ...own }).length + 3 * melds.length).toBe(13);
    repeatWins += Number(hand.winners.length > new Set(hand.winners).size);
    expect(seats.flatMap(wonTilesOf)).toHaveLength(hand.winners.length);
    const copies = seats.flatMap(wonTilesOf).filter(({ flag }) => flag === COPIED_FLAG).length;
    const onTable = seats.flatMap((own) => [
      ...handOf(own),
      ...own.discards,
      ...wonTilesOf(own),
      ...own.melds.flatMap((meld) => meld.tiles),
    ]);
    // If two players win on one discard, it appears twice but one is a copy, so 109 - 1 gives 108.
    expect(onTable.length - copies).toBe(108);
  }

  expect(repeatWins).toBeGreaterThan(5);
});

test('chooses tiles to give away, and the die determines who gets them', () => {
  // 29 has no neighbours and scores 2. The tiles 21, 22 and 23 score 4 each, so the lower two go
  // with it.
  expect(tilesToGive([10, 11, 21, 22, 23, 29, 32, 33, 34, 35, 36, 37, 38])).toEqual([29, 21, 22]);

  const withTriplet = [10, 11, 24, 24, 24, 32, 33, 34, 35, 35, 36, 37, 40];
  // The three 24s are the shortest suit that is long enough, but they are all equal, so the next
  // suit gives its least useful tiles: 40 scores 2, 32 scores 4 and 37 scores 5.
  expect(tilesToGive(withTriplet)).toEqual([40, 32, 37]);
  expect(tilesToGive([5, 5, 5, 5, 5, 5, 5, 5, 10, 11, 21, 22, 32])).toEqual([32, 21, 22]);
  expect(suitsByLength([10, 11, 21, 32, 33, 34])).toEqual([2, 1, 3]);

  const routes = [1, 3, 6].map((die) => [0, 1, 2, 3].map((seat) => receiverOf(seat, die, [0, 1, 2, 3])));
  expect(routes).toEqual([
    [3, 0, 1, 2],
    [2, 3, 0, 1],
    [1, 2, 3, 0],
  ]);

  // Seats that are missing from the list are skipped: without seat 2, seat 3 gives to seat 1.
  expect([0, 1, 3].map((seat) => receiverOf(seat, 2, [0, 1, 3]))).toEqual([3, 0, 1]);
  expect([0, 2].map((seat) => receiverOf(seat, 5, [0, 2]))).toEqual([2, 0]);
});

test('two players can win by robbing the same kong, which then is a pung again', () => {
  const hand = new BloodHand(0, { tiles: shuffled(SUITED_VALUES, seededRandom(1)) }, rules, () => {});
  hand.deal();

  const [first, second, , fourth] = hand.board.seats;
  for (const seat of hand.board.seats)
    Object.assign(seat, { givenUpSuit: 3, hand: tiles('123456789条 1234万'), drawn: [] });
  Object.assign(first!, { hand: tiles('123456789条 1万'), drawn: tiles('5万') });
  first!.melds = [{ code: Opt_Enum_MJ.OPT_PENG, tiles: tiles('555万') }];
  // Both wait for 5万 between 4万 and 6万. The third seat can't use that tile, so only these two have
  // to answer.
  for (const seat of [second!, fourth!]) seat.hand = tiles('123456789条 55条 46万');
  hand.begin();
  expect(hand.answer(0, Opt_Enum_MJ.OPT_BGANG, tileValues('5555万'))).toBe(true);
  // The first answer is only stored, because the other player can still win. The second one
  // settles both wins.
  for (const seat of [1, 3]) expect(hand.answer(seat, Opt_Enum_MJ.OPT_HU, tileValues('5万'))).toBe(true);
  for (const seat of [1, 3]) expect(hand.bestWins.get(seat)!.names).toContain('抢杠胡');
  expect(first!.melds).toEqual([{ code: Opt_Enum_MJ.OPT_PENG, tiles: tiles('555万') }]);
});

test('when the wall is empty, a player with a ready hand is paid for it, without the bonus for a last tile', () => {
  const hand = new BloodHand(0, { tiles: [] }, rules, () => {});
  const held = ['123456789条 1234万', '147条 258369万 1357筒', '258条 147369万 1357筒', '369条 147258万 1357筒'];
  for (const [seat, own] of hand.board.seats.entries()) {
    // Seats 1 to 3 have given up no suit (0), so they owe no 查花猪 although they hold all three.
    Object.assign(own, { givenUpSuit: seat ? 0 : 3, hand: tiles(held[seat]!), drawn: [] });
  }

  hand.board.seats[0]!.drawn = tiles('9筒');
  hand.begin();
  // Nobody can claim the 9筒, so the next draw finds the wall empty and settles the hand. Seat 0
  // waits for 1万 or 4万 with a plain hand and gets 1 from each of the others.
  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('9筒'));
  expect(hand.payments.map(({ names, scores }) => [...names, ...scores])).toEqual([['查大叫', 3, -1, -1, -1]]);
});
