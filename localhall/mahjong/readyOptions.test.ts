/*
 * Checks what `readyOptions` tells a player about a hand that is one tile short: how many winning
 * tiles are left, which discards make the hand ready, and what the win would be worth. The tests
 * overwrite the seats' tiles instead of dealing, so each hand is known exactly. Those that depend
 * on a running hand also call `begin`, while the others inspect a hand that hasn't begun.
 */
import { expect, test } from 'vitest';
import { COPIED_FLAG } from '../../src/table/board/Board.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { DuelHand } from '../duel/DuelHand.ts';
import { FlowerHand } from '../hzmj/FlowerHand.ts';
import { RedHand, type RedRules } from '../hzmj/RedHand.ts';
import { BloodHand } from './BloodHand.ts';
import { Hand } from './Hand.ts';
import { plainGame } from './MahjongGame.ts';
import { readyOptions } from './readyOptions.ts';

/** How many tiles are said to be left of each tile that completes the player's hand. */
const tilesLeft = (hand: Hand, seat = 0) => readyOptions(hand, seat)[0]!.paiArr.map(({ leavenum }) => leavenum);

test('tiles that lie open next to the hands aren’t counted among those that can still complete a hand', () => {
  const hand = new DuelHand(0, { tiles: tileValues('1万 东') }, plainGame, () => {}, 2);
  const [own, other] = hand.board.seats;
  own!.hand = tiles('123456789万 东东白白');
  // The hand waits for 东 and 白, in this order. The player holds two of the four tiles of each,
  // which leaves 2 and 2.
  expect(tilesLeft(hand)).toEqual([2, 2]);

  // A tile that was turned up after the deal.
  hand.turnUpTreasure();
  expect(tilesLeft(hand)).toEqual([1, 2]);

  // A tile on which two players have won. The second one got a copy of it.
  const [white] = tileValues('白');
  own!.rows.won = [{ value: white!, flag: COPIED_FLAG }];
  other!.rows.won = tiles('白');
  // Of four 白, two are in the hand and one was won, so 1 is left. If the copy counted too, this
  // would be 0.
  expect(tilesLeft(hand)).toEqual([1, 1]);
});

test('a discard on which two players have won counts as one tile in a blood battle', () => {
  const rules = { chow: false, winOnDiscard: true, undrawnTiles: 0 };
  const hand = new BloodHand(0, { tiles: tileValues('99筒') }, rules, () => {});
  for (const seat of hand.board.seats) {
    // All seats hold the same tiles and wait for 5万, so each of the other three can win on seat
    // 0's discard.
    Object.assign(seat, { givenUpSuit: 3, hand: tiles('12345678999条 46万'), drawn: [] });
  }
  hand.board.seats[0]!.drawn = tiles('5万');
  hand.begin();

  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('5万'));
  for (const winner of [1, 2]) hand.answer(winner, Opt_Enum_MJ.OPT_HU, tileValues('5万'));
  hand.answer(3, Opt_Enum_MJ.OPT_GUO, []);
  expect(hand.winners).toEqual([1, 2]);
  // One of the four 5万 is seen, so 3 are left, although it lies with two winners. Seat 3 has
  // passed, so its hand still waits for this tile.
  expect(tilesLeft(hand, 3)).toEqual([3]);
});

test('in a blood battle, no discard makes a hand ready that still contains the suit its player has given up', () => {
  const rules = { chow: false, winOnDiscard: true, undrawnTiles: 0 };
  const hand = new BloodHand(0, { tiles: [] }, rules, () => {});
  const [own] = hand.board.seats;
  Object.assign(own!, { givenUpSuit: 2, hand: tiles('123456789条 55筒 46万'), drawn: tiles('9万') });
  // Without the rule about the given-up suit, discarding 9万 would leave a hand that waits for 5万.
  // Here 46万 remain after that discard, so no option is expected.
  expect(readyOptions(hand, 0)).toEqual([]);

  // Replaces only the hand, and the drawn 9万 stays. It is now the last tile of the given-up suit,
  // and without it the hand waits for 5筒.
  Object.assign(own!, { hand: tiles('123456789条 55筒 46筒') });
  expect(readyOptions(hand, 0).map(({ chuPai }) => chuPai)).toEqual(tileValues('9万'));
});

/** The multiplier that the list of winning tiles shows for a hand after this discard. */
function timesAfter(hand: Hand, discard: string): number {
  const [chuPai] = tileValues(discard);
  // Reads only the first winning tile, and throws if the hand isn't ready after this discard.
  // Callers have to choose discards that leave it ready.
  return readyOptions(hand, 0).find((option) => option.chuPai === chuPai)!.paiArr[0]!.paiBeiShu;
}

test.each([
  ['红中麻将', RedHand],
  ['疯狂红中', FlowerHand],
])('the list of winning tiles shows that discarding a red dragon doubles the win in %s', (_, RedDragonHand) => {
  const rules: RedRules = { ...plainGame, wild: tileValues('中'), birdCount: 1 };
  const hand = new RedDragonHand(0, { tiles: tileValues('1万') }, rules, () => {});
  Object.assign(hand.board.seats[0]!, { hand: tiles('12345678万 55条 23筒 中'), drawn: tiles('9万') });
  hand.begin();
  // Without 中, the hand waits for 1筒 or 4筒 to complete 23筒, and counts double. Without 2筒, it
  // keeps 中 as a wild tile and counts once.
  expect([timesAfter(hand, '2筒'), timesAfter(hand, '中')]).toEqual([1, 2]);
});

test('the list of winning tiles shows that a win counts double after discarding a wild tile that binds the others', () => {
  const rules = { ...plainGame, wildDiscardBinds: true, wild: tileValues('白') };
  const hand = new Hand(0, { tiles: tileValues('5条') }, rules, () => {});
  Object.assign(hand.board.seats[0]!, { hand: tiles('123456万 东东 46条 99筒 白'), drawn: tiles('白') });
  hand.begin();
  expect([timesAfter(hand, '白'), timesAfter(hand, '4条')]).toEqual([2, 1]);

  // The player has discarded a wild tile before. An ordinary discard ends its effect.
  hand.bindingSeat = 0;
  // The earlier wild discard must not add to the new one: 白 still gives 2 rather than 4, and 4条
  // gives 1.
  expect([timesAfter(hand, '白'), timesAfter(hand, '4条')]).toEqual([2, 1]);
  // Calculating the options must leave `bindingSeat` as it was. The hand therefore still scores 飘财
  // here, where no discard is being considered.
  const { kinds } = hand.worthOf(0, tileValues('123456万 东东 456条 999筒'));
  expect(kinds.map(({ name }) => name)).toEqual(['平胡', '飘财']);
});
