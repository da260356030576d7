/*
 * Checks how a room's options change the value of a won hand and who pays for it. The first two
 * tests value finished hands directly, without playing. The others use `afterKong` to play up to
 * the tile drawn after a kong, let a player win with that tile or with the next discard, and
 * compare the resulting payments seat by seat.
 */
import { expect, test } from 'vitest';
import type { RoomOptions } from '../../src/services/rooms/roomOptions.ts';
import { tiles } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { SUITED_VALUES } from '../../src/table/rules/blocks.ts';
import { kindsOf } from '../../src/table/rules/kinds.ts';
import { BloodHand } from './BloodHand.ts';
import { COIN_ROOMS, optionalKinds } from './bloodRules.ts';
import { seededRandom } from './seededRandom.ts';
import { shuffled } from './Wall.ts';

const valuesOf = (text: string) => tiles(text).map(({ value }) => value);

// In the second hand, 99万 has to be the pair: this leaves 111 and 123 in 条 and 789 in 万. With 11条
// as the pair, a single 1条 would be left over beside 123. The fifth hand differs from the fourth
// only in 444筒, which is enough to lose 将对.
test.each([
  ['123789条 111万 12399筒', '', ['幺九', '门清']],
  ['111123条 78999万', '999筒', ['幺九']],
  ['123456条 789万 111筒 99筒', '', ['门清']],
  ['222555条 22万', '888万 555筒', ['将对', '中张']],
  ['222555条 22万', '888万 444筒', ['中张']],
  ['234567条 345万 55888筒', '', ['门清', '中张']],
  ['123789条 99筒', '111万 222筒', []],
])('finds the optional patterns of the hand %s with the claimed melds %s', (hand, claimed, names) => {
  const melds = claimed.split(' ').filter(Boolean);
  const won = {
    hand: valuesOf(hand),
    melds: melds.map((meld) => ({ code: Opt_Enum_MJ.OPT_PENG, values: valuesOf(meld) })),
  };

  expect(optionalKinds(won, kindsOf(won), { countsEnds: 1, countsMiddles: 1 }).map(({ name }) => name)).toEqual(names);
  // `COIN_ROOMS` sets neither `countsEnds` nor `countsMiddles`, so the same hands have no optional
  // patterns there.
  expect(optionalKinds(won, kindsOf(won), COIN_ROOMS)).toEqual([]);
});

// Each set of four doubles the win: 1111条 and two melds give 2 × 2 × 2 = 8. In 豪华七对 the first set
// of four is already part of the name, so only the second one doubles 8 to 16.
test.each([
  ['123456789条 11万', ['444万'], '平胡 1'],
  ['123456789条 11万', ['4444万'], '平胡 根 2'],
  ['111123条 11万', ['4444万', '5555万'], '平胡 根x3 8'],
  ['2222条 446688条 5599万', [], '豪华七对 8'],
  ['22224444条 6688条 99万', [], '豪华七对 根 16'],
])('names each set of four equal tiles that doubles the win: %s, %j', (text, melds, worth) => {
  const hand = new BloodHand(
    0,
    { tiles: valuesOf('1条') },
    { chow: false, winOnDiscard: true, undrawnTiles: 0 },
    () => {},
  );
  // Sets of four have the code of a triplet here too, so they must be recognised by their tiles.
  hand.board.seats[0]!.melds = melds.map((meld) => ({ code: Opt_Enum_MJ.OPT_PENG, tiles: tiles(meld) }));
  const { kinds, times } = hand.worthOf(0, valuesOf(text));
  expect([...kinds.map(({ name }) => name), times].join(' ')).toBe(worth);
});

/** Seat 0 makes a kong with a tile that seat 1 discards, and draws the given tile after it. */
function afterKong(drawn: string, options: RoomOptions<4041>): BloodHand {
  const wall = { tiles: shuffled(SUITED_VALUES, seededRandom(1)), draws: { 0: valuesOf(drawn) } };
  const hand = new BloodHand(1, wall, { chow: false, winOnDiscard: true, undrawnTiles: 0 }, () => {});
  hand.roomOptions = options;

  // Seat 0 can make a kong of 5万 and then wins with 9条. Seat 2 needs 1万 or 4万 to complete a run
  // with 23万.
  const held = ['555万 1234567899条', '1133557799条 222万', '123456789条 11条 23万', '2244668899条 333万'];
  for (const [seat, own] of hand.board.seats.entries()) {
    Object.assign(own, { givenUpSuit: 3, hand: tiles(held[seat]!), drawn: [] });
  }

  // Seat 1 is the banker and needs its 14th tile before `begin`, which opens the turn in which it
  // discards that tile.
  hand.board.seats[1]!.drawn = tiles('5万');
  hand.begin();
  hand.answer(1, Opt_Enum_MJ.OPT_CHU_PAI, valuesOf('5万'));
  expect(hand.answer(0, Opt_Enum_MJ.OPT_MGANG, valuesOf('5555万'))).toBe(true);

  return hand;
}
/**
 * Reduces each payment to its first name and the change for seats 0 to 3.
 */
const stakes = (hand: BloodHand) => hand.payments.map(({ names, scores }) => [names[0], ...scores]);
const KONG = ['刮风', 2, -2, 0, 0];

// The win is worth 8 stakes, paid by seat 1 alone or by all three others, which makes 24. A limit
// of two doublings caps it at 2 ** 2 = 4. Without doubling for the self-drawn tile, it is 4 + 1 =
// 5.
test.each([
  ['the other players all pay, unless the room has another rule', { allPayAfterKong: 1 }, [24, -8, -8, -8]],
  ['the player who discarded the tile for the kong pays alone if the room has this rule', {}, [8, -8, 0, 0]],
  ['the win is multiplied by 4 at most if the room allows only two doublings', { maxDoublings: 2 }, [4, -4, 0, 0]],
  ['the win costs one more stake if the room doesn’t double self-drawn wins', { doublesSelfDrawn: 0 }, [5, -5, 0, 0]],
])('a room’s options decide who pays how much for a win on the tile drawn after a kong: %s', (_, options, scores) => {
  const hand = afterKong('9条', { doublesSelfDrawn: 1, ...options });
  expect(hand.answer(0, Opt_Enum_MJ.OPT_HU, valuesOf('9条'))).toBe(true);
  expect(stakes(hand)).toEqual([KONG, [expect.any(String), ...scores]]);
});

test.each([
  ['the winner also gets the payment for the kong if the room has this rule', 1, [['呼叫转移', -2, 0, 2, 0]]],
  ['the player who made the kong keeps the payment for it, unless the room has another rule', 0, []],
])('a room’s options decide who is paid for a kong if the next discard wins: %s', (_, passesKongs, extraPayments) => {
  const hand = afterKong('1万', { passesKongs });
  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, valuesOf('1万'));
  expect(hand.answer(2, Opt_Enum_MJ.OPT_HU, valuesOf('1万'))).toBe(true);
  // If the kong is passed on, seat 0 hands the 2 stakes it got from seat 1 to seat 2, in addition
  // to the 2 for the win.
  expect(stakes(hand)).toEqual([KONG, ['平胡', -2, 0, 2, 0], ...extraPayments]);
});
