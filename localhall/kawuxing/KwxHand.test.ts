/*
 * Plays and scores hands with `KwxHand` and `BountyHand` to check pattern names, multipliers and
 * the moves offered to a seat. A position is set up in one of three ways: `draws` fixes tiles that
 * `deal` and `begin` then hand out, the seats' tiles are overwritten and only `begin` is called,
 * or `worthOf` is asked about a hand that hasn't started. Once begun, a hand advances through
 * `openChoices`, which maps seats to their legal moves, and `answer`, which plays one of them. The
 * tests of whole games repeat this until `outcome` is set.
 */
import { expect, test } from 'vitest';
import { handOf, hasDeclared } from '../../src/table/board/Board.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { autoPlayOption, type Option } from '../../src/table/client/offer.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { RED_FIVE_FLAG } from '../../src/variants/kawuxing/bounty/redFives.ts';
import { chooseMove } from '../mahjong/ComputerPlayer.ts';
import { presetWall } from '../mahjong/firstHand.ts';
import { defaultChoice, optionsFor } from '../mahjong/Questions.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { BountyHand } from './BountyHand.ts';
import { bountyGame } from './bountyGame.ts';
import { countedGame } from './games.ts';
import { KwxHand, type KwxRules } from './KwxHand.ts';
import { patternsOf } from './names.ts';

/**
 * One entry for each of the 21 different tiles (3 dragons and 9 of each suit). `shuffled`
 * multiplies them, so a rule set with other `copies` has to pass that number to it as well.
 */
const VALUES = [...tileValues('中发白 123456789条 123456789筒')];

// Each row has the tiles in the hand, the melds and the expected names. The row with 暗五归 holds
// five 8条, which is only possible in games with more than four copies of a tile.
test.each([
  ['46条 123筒 55筒 5条', '', '卡五星'],
  ['456条 123筒 55筒 78筒 9筒', '', '平胡'],
  ['113355条 22446688筒', '', '七对'],
  ['11113355条 224466筒', '', '龙七对'],
  ['45条 22筒 666条 3条', '333条', '明四归'],
  ['中中 5条 5条', '发发发 白白白', '小三元'],
  ['5条 5条', '111条 222条 333条 444条', '清一色 手抓一'],
  ['12311条 67879条 8888条', '', '暗五归 清一色'],
  ['222333条 66筒 888筒 2筒 22筒', '', '碰碰胡'],
])('a hand of %s with the melds "%s" is called %s', (hand, melds, names) => {
  // Splitting an empty string gives one empty string, which would become a meld without tiles if
  // it weren't filtered out.
  const groups = melds.split(' ').filter(Boolean);
  const won = {
    hand: tileValues(hand),
    melds: groups.map((text) => ({ code: Opt_Enum_MJ.OPT_PENG, values: tileValues(text) })),
  };
  // The names are compared in order, so a row with two names also fixes which of them `patternsOf`
  // returns first.
  expect(patternsOf(won).map(({ name }) => name)).toEqual(names.split(' '));
});

/**
 * Rules shared by the games below, which add at least `horses` and `least`. The arranged first
 * hand at the end uses the rules of `countedGame` instead.
 */
const commonRules = { chow: false, winOnDiscard: true, undrawnTiles: 0, values: VALUES };
// Rows without a third entry are played by `KwxHand`, through the default value of `Referee`.
test.each<[string, KwxRules, typeof KwxHand?]>([
  ['a game with six copies of each tile', { ...commonRules, copies: 6, horses: 3, least: 2, isCounted: true }],
  [
    'a game where plain hands must be revealed to win on a discard',
    { ...commonRules, horses: 1, least: 1, isCrazy: true },
  ],
  ['the game with flags and bounties', { ...commonRules, horses: 1, least: 1, isCrazy: true }, BountyHand],
])(
  'players only discard a tile that a revealed hand waits for if they have no other choice: %s',
  (_, rules, Referee = KwxHand) => {
    // Counted over all 40 games, because a single game may end without a revealed hand or a
    // winner.
    const totals = { shown: 0, won: 0 };
    for (let n = 0; n < 40; n++) {
      const tiles = Referee === BountyHand ? bountyGame.tiles!([]) : shuffled(VALUES, undefined, rules.copies);
      // Read before the hand receives the array, so the total stays right even if tiles are taken
      // out of it during play.
      const { length } = tiles;
      // The first argument goes through the seats 0, 1, 2, so each of them begins at least 13 of
      // the 40 games.
      const hand = new Referee(n % 3, { tiles }, rules, () => {}, 3);
      hand.deal();
      hand.begin();
      while (!hand.outcome) {
        // Several seats can have open choices after a discard. Only the first one answers here,
        // and the others follow in later rounds of the loop.
        const [[seat, choices]] = [...hand.openChoices] as [[number, { code: number; tiles: number[] }[]]];
        // The tiles that a player waits for themselves don't restrict their own discards, so their
        // own hand is left out.
        const awaited = [...hand.shown].flatMap(([other, { paiArr }]) =>
          other === seat ? [] : paiArr.map(({ paiVal }) => paiVal),
        );
        const discards = choices.filter(({ code }) => code === Opt_Enum_MJ.OPT_CHU_PAI).map(({ tiles }) => tiles[0]!);
        const isFeeding = discards.some((value) => awaited.includes(value));
        // If others wait for 3条 and 6条, a player may be offered 3条 and 6条 together, but not 3条 and
        // 9筒, because 9筒 would have been a harmless choice. Players who have declared are exempt
        // from this check.
        if (isFeeding && !hasDeclared(hand.board.seats[seat]!)) {
          expect(discards.every((value) => awaited.includes(value))).toBe(true);
        }
        const { code, tiles } = chooseMove(hand, seat);
        // A refused move would leave the hand unchanged and the loop without an end, so it has to
        // fail the test at once.
        expect(hand.answer(seat, code, tiles)).toBe(true);
      }
      // Gathers all places where a seat can have tiles. `flowers` is missing until a row of tiles
      // laid aside exists, and then counts as empty.
      const seats = hand.board.seats.map(({ melds, rows, ...own }) => [
        ...handOf({ melds, rows, ...own }),
        ...own.discards,
        ...melds.flatMap((meld) => meld.tiles),
        ...(rows.flowers ?? []),
      ]);
      // No tile may get lost or be counted twice. A claimed discard, for example, must leave the
      // discarder's row when it enters a meld.
      expect(seats.flat().length + hand.horses.length + hand.tilesLeft).toBe(length);
      totals.shown += hand.shown.size;
      totals.won += Number(hand.outcome.winner !== null);
    }

    // Without these minimums, the test would also pass if no hand were ever revealed, and the
    // check of the discards would never run.
    expect(totals.shown).toBeGreaterThan(20);
    expect(totals.won).toBeGreaterThan(20);
  },
);

// The hand has two fives of the same value 14: the red one, given as 58, and a plain one.
test.each([0, RED_FIVE_FLAG])('the player chooses whether the plain or the red five is discarded (flag %i)', (flag) => {
  const held = [58, ...tileValues('5条 123456789筒 111条')];
  const rules = { ...commonRules, horses: 1, least: 1, isCrazy: true };
  const hand = new BountyHand(0, { tiles: bountyGame.tiles!([]), draws: { 0: held } }, rules, () => {}, 3);

  hand.deal();
  hand.begin();
  // The answer contains only the tile's value, which is the same for both fives, so the flag has
  // to be set before it.
  hand.wantedFlag = flag;
  expect(hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('5条'))).toBe(true);

  const [own] = hand.board.seats;
  expect(own!.discards).toMatchObject([{ value: 14, flag }]);
  // The subtraction gives the flag of the other five: with flag 0 the red one is kept, with
  // `RED_FIVE_FLAG` the plain one. The match also fails if more than one five is left.
  expect(handOf(own!).filter(({ value }) => value === 14)).toMatchObject([{ flag: RED_FIVE_FLAG - flag }]);
});

test('a player who doesn’t answer in time discards the plain five that they have drawn, and keeps the red one', () => {
  // The last of the 14 tiles is the drawn one. Without it, the red five completes 456条 and the
  // hand waits for 1条, so discarding either five leaves the same values.
  const draws = { 0: [58, ...tileValues('46条 123456789筒 1条 5条')] };
  const rules = { ...commonRules, horses: 1, least: 1, isCrazy: true };
  const hand = new BountyHand(0, { tiles: bountyGame.tiles!([]), draws }, rules, () => {}, 3);
  hand.deal();
  hand.begin();

  // Follows the whole path of a timeout: the default move of the hand is put into the options,
  // from which the client then picks the one to play.
  const options = optionsFor(hand, 0, defaultChoice(hand, 0)) as Option[];
  expect(autoPlayOption(options)?.paiArr).toEqual([{ paiVal: tileValues('5条')[0], paiflg: 0 }]);
});

// In the first row, the red five is the only 5条, so it has to leave the hand, and the win counts
// 1. In the third row, there are two plain ones besides it, so a plain one goes and the red one
// still raises the win to 5.
test.each([
  ['the red five', '123456789筒 12条 99条', '5条', 1],
  ['another tile', '123456789筒 46条 9条 9条', '9条', 5],
  ['a plain five', '123456789筒 55条 99条', '5条', 5],
])(
  'the list of winning tiles shows what a hand with a red five wins after the discard of %s',
  (_, others, out, times) => {
    const draws = { 0: [58, ...tileValues(others)] };
    const rules = { ...commonRules, horses: 1, least: 1, isCrazy: true };
    const hand = new BountyHand(0, { tiles: bountyGame.tiles!([]), draws }, rules, () => {}, 3);
    hand.deal();
    hand.begin();
    // Equal dice would double the win.
    hand.dice = [1, 2];

    const way = hand.readyWaysOf(0).find((candidate) => candidate.out === tileValues(out)[0]);
    expect(way!.paiArr[0]!.paiBeiShu).toBe(times);
  },
);

// In the first row, seat 2 wins on the tile that seat 0 discards right after the kong. In the
// second, seat 1 takes 8条 for a pung and discards 白, so the win no longer has anything to do with
// the kong.
test.each([
  ['the discard of the player who made the kong', [], ['杠上炮', '碰碰胡']],
  ['a later discard, after a pung', ['888条'], ['碰碰胡']],
])('a win after a kong on %s has the right patterns', (_, pungs, names) => {
  const { OPT_AGANG, OPT_CHU_PAI, OPT_PENG, OPT_HU } = Opt_Enum_MJ;
  const [kong, drawn] = [tileValues('1111条'), pungs.length ? '8条' : '白'];
  // As `deal` isn't called, the tile in `draws` is still there when seat 0 draws for the kong.
  const wall = { tiles: shuffled(VALUES), draws: { 0: tileValues(drawn) } };
  const rules = { ...commonRules, horses: 1, least: 1 };
  const hand = new KwxHand(0, wall, rules, () => {}, 3);
  const held = ['1111条 234567筒 999筒', '88条 234567条 中发白 45筒', '白白中中 222条 333筒 444条'];

  // Replaces the deal with 13 fixed tiles for each seat. Seat 0 then gets a fourteenth as its
  // drawn tile, because it has to move first.
  for (const [seat, own] of hand.board.seats.entries()) Object.assign(own, { hand: tiles(held[seat]!), drawn: [] });
  hand.board.seats[0]!.drawn = tiles('发');
  hand.begin();
  expect(hand.answer(0, OPT_AGANG, kong)).toBe(true);
  expect(hand.answer(0, OPT_CHU_PAI, tileValues(drawn))).toBe(true);

  for (const pung of pungs) {
    expect(hand.answer(1, OPT_PENG, tileValues(pung))).toBe(true);
    expect(hand.answer(1, OPT_CHU_PAI, tileValues('白'))).toBe(true);
  }

  expect(hand.answer(2, OPT_HU, tileValues('白'))).toBe(true);
  // Sorted, because the order of the names doesn't matter here. The expected names must be written
  // in the order that `sort` gives.
  expect(hand.outcome!.kinds.map(({ name }) => name).sort()).toEqual(names);
});

// Each complete set of 中发白 doubles the win, so 中发 alone adds nothing and two sets give ×4.
// Together with the kong, that is 1 × 2 × 4 = 8.
test.each([
  ['', '中发', '平胡 1'],
  ['', '中发白', '平胡 补牌×2 2'],
  ['1111条', '', '平胡 杠牌×2 2'],
  ['1111条', '中中发发白白', '平胡 杠牌×2 补牌×4 8'],
])('a win names what has doubled it: the kong "%s", the dragons laid aside "%s"', (kong, dragons, worth) => {
  const rules: KwxRules = { ...commonRules, horses: 1, least: 1 };
  // An empty wall is enough, because `worthOf` is called without dealing or drawing.
  const hand = new KwxHand(0, { tiles: [] }, rules, () => {}, 3);
  const [winner] = hand.board.seats;
  if (kong) winner!.melds = [{ code: Opt_Enum_MJ.OPT_AGANG, tiles: tiles(kong) }];
  winner!.rows.flowers = tiles(dragons);
  // The kong takes the place of one triplet, so the hand has 11 tiles with it and 14 without.
  const { kinds, times } = hand.worthOf(0, tileValues(kong ? '234567条 234筒 99筒' : '234567条 234777筒 99筒'));
  expect([...kinds.map(({ name }) => name), times].join(' ')).toBe(worth);
});

test('a win also names the revealed hand, the horses and the equal dice that have doubled it', () => {
  const rules: KwxRules = { ...commonRules, horses: 1, least: 1, isCrazy: true };
  const hand = new KwxHand(0, { tiles: [] }, rules, () => {}, 3);
  // Seat 0 counts as declared with the value 0, so this field can't simply be tested for being
  // truthy.
  hand.board.seats[0]!.declared = 0;
  // Two of the three horses count and double the win twice, and the equal dice double it once
  // more: 1 × 2 × 4 × 2 = 16.
  Object.assign(hand, { horses: tileValues('9条 2筒 中'), dice: [3, 3] });
  const { kinds, times } = hand.worthOf(0, tileValues('234567条 234777筒 99筒'));
  expect([...kinds.map(({ name }) => name), times].join(' ')).toBe('平胡 亮倒×2 中2马×4 上楼×2 16');
});

// Both rows end with the same discard of 白, for which seat 2 waits with a hand worth 1. Only the
// doubling by the kong lifts it above a plain win.
test.each([
  ['can’t win on a normal discard', [], false],
  ['can win on a discard after a kong, which doubles the win', tileValues('1111条'), true],
])('a player who hasn’t revealed their plain hand %s', (_, kong, canWin) => {
  const [discard] = tileValues('白') as [number];
  const wall = { tiles: shuffled(VALUES), draws: { 0: [discard] } };
  const rules: KwxRules = { ...commonRules, horses: 1, least: 1, isCrazy: true };
  const hand = new KwxHand(0, wall, rules, () => {}, 3);
  const held = ['1111条 234567筒 999筒', '88条 235678条 中发 145筒', '234567条 345678筒 白'];

  for (const [seat, own] of hand.board.seats.entries()) Object.assign(own, { hand: tiles(held[seat]!), drawn: [] });
  hand.board.seats[0]!.drawn = tiles('白');
  hand.begin();
  if (kong.length) hand.answer(0, Opt_Enum_MJ.OPT_AGANG, kong);
  hand.answer(0, Opt_Enum_MJ.OPT_CHU_PAI, [discard]);
  // Seat 2 has a single 白 and chows are off, so it can't claim the tile for a meld. The turn would
  // pass to seat 1, so an open choice for seat 2 can only be the win.
  expect(hand.openChoices.has(2)).toBe(canWin);
});

test.each(['5条 7条', '7条 5条'])(
  'a player who reveals their hand can keep one triplet face down and discard from another one: %s',
  (text) => {
    // The order of the values matters: the first is discarded, and the second names the triplet to
    // cover. After 5条 and 7条, the hand keeps 55条 and 99筒 and waits for either of them.
    const [out, covered] = tileValues(text) as [number, number];
    const wall = { tiles: shuffled(VALUES), draws: { 0: tileValues('555777条 12345699筒') } };
    const rules = { ...commonRules, horses: 1, least: 1 };
    const hand = new KwxHand(0, wall, rules, () => {}, 3);

    hand.deal();
    hand.begin();
    expect(hand.answer(0, Opt_Enum_MJ.LIANG_DAO, [out, covered])).toBe(true);

    const [own] = hand.board.seats;
    expect([own!.discards[0]!.value, own!.hand.find(({ facing }) => facing === 'down')?.value]).toEqual([out, covered]);
  },
);

test('a player who has revealed their hand can lay a drawn dragon aside, but none of the revealed ones', () => {
  const { LIANG_DAO, OPT_CHU_PAI, OPT_GUO, BU_PAI } = Opt_Enum_MJ;
  // The first 14 tiles are dealt, and 发 is what seat 0 draws on its next turn. After the discard
  // of 5条, the hand waits for 6条 and 9条, with 中中 as its pair.
  const draws = { 0: tileValues('中中 123456789筒 78条 5条 发') };
  const rules: KwxRules = { ...commonRules, horses: 1, least: 1 };
  const hand = new KwxHand(0, { tiles: shuffled(VALUES), draws }, rules, () => {}, 3);

  hand.deal();
  hand.begin();
  expect(hand.answer(0, LIANG_DAO, tileValues('5条'))).toBe(true);
  const isOwnTurn = () => hand.openChoices.get(0)?.some(({ code }) => code === OPT_CHU_PAI);
  // Everybody passes or discards until seat 0 has drawn. Passing also turns down wins, which would
  // end the hand too early.
  while (!isOwnTurn()) {
    const [[seat, choices]] = [...hand.openChoices] as [[number, { code: number; tiles: number[] }[]]];
    const { code, tiles } = choices.find((choice) => choice.code === OPT_GUO || choice.code === OPT_CHU_PAI)!;
    hand.answer(seat, code, tiles);
  }

  const [dragon] = tileValues('发');
  // 中 must not be offered, although it is a dragon too, because it belongs to the revealed tiles.
  expect(hand.openChoices.get(0)).toEqual([BU_PAI, OPT_CHU_PAI].map((code) => ({ code, tiles: [dragon] })));
  // The client chooses at once, so that nobody has to wait for the player.
  expect(hand.isMoveForced(0)).toBe(true);
});

test('a revealed hand shows a doubled multiplier once its player has formed a kong with a covered triplet', () => {
  const { LIANG_DAO, OPT_CHU_PAI, OPT_MGANG } = Opt_Enum_MJ;
  const [covered, discard] = tileValues('1条 5条') as [number, number];
  // Seat 1 is certain to hold the fourth 1条, which it later discards for the kong. Its other
  // twelve tiles are left open.
  const draws = { 0: tileValues('111条 123456789筒 8条 5条'), 1: tileValues('1条 ? ? ? ? ? ? ? ? ? ? ? ?') };
  const rules: KwxRules = { ...commonRules, horses: 1, least: 1 };
  const hand = new KwxHand(0, { tiles: shuffled(VALUES), draws }, rules, () => {}, 3);

  hand.deal();
  hand.begin();
  hand.answer(0, LIANG_DAO, [discard, covered]);
  // A function, because the ready way has to be worked out again after the kong.
  const multiplier = () => hand.currentReadyWay(0).paiArr[0]!.paiBeiShu;
  const previousMultiplier = multiplier();
  // The result isn't checked, since the open tiles decide whether anybody can claim the discard at
  // all.
  for (const seat of hand.openChoices.keys()) hand.answer(seat, Opt_Enum_MJ.OPT_GUO, []);
  hand.answer(1, OPT_CHU_PAI, [covered]);
  expect(hand.answer(0, OPT_MGANG, Array(4).fill(covered))).toBe(true);
  expect(multiplier()).toBe(2 * previousMultiplier);
});

// In the second row, one of the four 1条 belongs to the run 123条, and the other three are covered.
test.each([
  ['can become a kong', '111条 123456789筒 8条', true],
  ['can’t become a kong if a run needs a fourth tile of the same value', '1111条 23条 456789筒 8条', false],
])('a face-down triplet in a revealed hand %s', (_, held, isOffered) => {
  const { LIANG_DAO, OPT_CHU_PAI, OPT_GUO, OPT_MGANG } = Opt_Enum_MJ;
  const [covered, discard] = tileValues('1条 5条') as [number, number];
  const draws = { 0: tileValues(`${held} 5条`), 1: tileValues('1条 ? ? ? ? ? ? ? ? ? ? ? ?') };
  // Six copies are needed because the second row gives four 1条 to seat 0 and a fifth to seat 1.
  const rules: KwxRules = { ...commonRules, horses: 1, least: 1, copies: 6 };
  const hand = new KwxHand(0, { tiles: shuffled(VALUES, undefined, 6), draws }, rules, () => {}, 3);

  hand.deal();
  hand.begin();
  expect(hand.answer(0, LIANG_DAO, [discard, covered])).toBe(true);
  for (const seat of hand.openChoices.keys()) hand.answer(seat, OPT_GUO, []);
  hand.answer(1, OPT_CHU_PAI, [covered]);
  // Seat 0 may have no open choices at all, and `!!` turns the resulting `undefined` into `false`.
  expect(!!hand.openChoices.get(0)?.some(({ code }) => code === OPT_MGANG)).toBe(isOffered);
});

test.each([
  ['before the second kong', [Opt_Enum_MJ.LIANG_DAO, Opt_Enum_MJ.OPT_AGANG]],
  ['after the second kong', [Opt_Enum_MJ.OPT_AGANG, Opt_Enum_MJ.LIANG_DAO]],
])('a new player who reveals their hand %s wins the arranged first hand', (_, order) => {
  const { rules, firstHands } = countedGame;
  // Sorted by priority: a win is taken before anything else, and the two rows differ only in
  // whether revealing or the kong comes first.
  const preferredMoves = [Opt_Enum_MJ.OPT_HU, Opt_Enum_MJ.QUAN_BU_PAI, ...order];

  for (let seed = 1; seed <= 25; seed++) {
    // The seed makes each wall repeatable, and the message of the final check names it.
    const wall = presetWall(shuffled(VALUES, seededRandom(seed), rules.copies), firstHands![0]!, 0, 3);
    const hand = new KwxHand(0, wall, rules as KwxRules, () => {}, 3);
    hand.deal();
    hand.begin();

    while (!hand.outcome) {
      const [seat] = hand.openChoices.keys();
      const choices = seat === 0 ? hand.openChoices.get(0)! : [];
      const preferredCode = preferredMoves.find((code) => choices.some((choice) => choice.code === code));
      // There are several ways to reveal the hand, and each has to win.
      const preferredChoices = choices.filter(({ code }) => code === preferredCode);
      // The seed varies which way is taken: with three ways, seed 7 picks index 1. For other seats
      // the list is empty, so the index is `NaN`, the lookup gives `undefined`, and the computer
      // player moves instead.
      const { code, tiles } = preferredChoices[seed % preferredChoices.length] ?? chooseMove(hand, seat!);
      hand.answer(seat!, code, tiles);
    }
    expect(hand.outcome.winner, `wall ${seed}`).toBe(0);
  }
});
