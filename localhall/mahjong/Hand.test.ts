/*
 * Plays whole hands against the `Hand` referee and checks what it offers, which claim it carries
 * out and what a win is worth, and also checks which plans and discards the bots choose. Each test
 * builds a referee on a seeded wall, steers seats towards known tiles, and then feeds it moves
 * through `answer`, reading the result from `openChoices`, `turn`, `board` and `outcome`. Two
 * tests instead run many seeds in which bots make the moves, and check rules that must hold for
 * every hand. A few tests overwrite protected fields or the table directly to reach situations
 * that would be slow to play out.
 */
import { expect, test } from 'vitest';
import { handOf } from '../../src/table/board/Board.ts';
import { changes, setAsideTiles } from '../../src/table/board/changes.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { playOut } from '../../testing/playOut.ts';
import { chooseMove } from './ComputerPlayer.ts';
import { Hand, type HandRules } from './Hand.ts';
import { choosePlan } from './plans.ts';
import { seededRandom } from './seededRandom.ts';
import { shuffled } from './Wall.ts';

const { OPT_CHU_PAI, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO, OPT_BUHUA } = Opt_Enum_MJ;
const wall = (seed: number) => shuffled(PLAIN_VALUES, seededRandom(seed));
const RULES: HandRules = { chow: true, winOnDiscard: true, undrawnTiles: 0 };

/** A hand in which the given seats get these tiles, first dealt and then drawn. All other tiles are random. */
function createHand(draws: Record<number, string>): Hand {
  // Keyed by seat. The first 13 tiles are a seat's deal. For the banker, seat 0, the 14th belongs
  // to the deal as well; for the others it is their first draw. Further tiles are later draws,
  // such as the replacement after a kong.
  const wanted = Object.fromEntries(Object.entries(draws).map(([seat, text]) => [seat, tileValues(text)]));
  // Compared by value, so every copy of a wanted tile moves to the end of the wall, not just the
  // copies that are asked for.
  const reserved = Object.values(wanted).flat();
  // Puts the given tiles where they are drawn last, so that no other seat gets them.
  const tiles = wall(7).sort((a, b) => Number(reserved.includes(b)) - Number(reserved.includes(a)));
  const hand = new Hand(0, { tiles, draws: wanted }, RULES, () => {});

  // The deal has to come first, because `begin` computes the banker's moves from the tiles they
  // hold. Seat 0 is therefore already being asked when the hand is returned.
  hand.deal();
  hand.begin();

  return hand;
}

/**
 * Discards have one choice per value, so codes are reduced to distinct ones. They keep the order
 * in which they are offered: win, kong, triplet, run, pass. A seat that isn't asked gives an empty
 * list.
 */
const offeredCodes = (hand: Hand, seat: Seat) => [...new Set(hand.openChoices.get(seat)?.map(({ code }) => code))];

/** Flowers have to be laid aside before the player can do anything else. */
class FlowerHand extends Hand {
  /**
   * `applyAndReport` looks up each message id here and calls the result, so laying a flower aside
   * would throw without this entry.
   */
  protected override get changes() {
    return { ...changes, [OPT_BUHUA]: setAsideTiles() };
  }

  /**
   * One choice for each flower in the hand. With `mustLayAsideFirst`, the referee offers nothing
   * else until this list is empty, and each flower is replaced by a new draw.
   */
  protected override layAsideChoicesOf(seat: Seat) {
    return this.valuesOf(seat).flatMap((value) => (value > 45 ? [{ code: OPT_BUHUA, tiles: [value] }] : []));
  }
}
const FLOWERS = [46, 47, 48, 49, 50, 51, 52, 53];

test('bots discard a single dragon before a tile that could form a run, even if they hold a pair of winds', () => {
  const hand = createHand({ 0: '西西中 139条 4578万 478筒 5条' });
  hand.board.wild = tileValues('8条');
  expect(chooseMove(hand, 0)).toEqual({ code: OPT_CHU_PAI, tiles: tileValues('中') });
});

const ONE_SUIT = '1235567789999万 5筒';

test.each<[string, string, { worth?: number; countsDragon?: boolean }, string]>([
  ['a single suit if it takes no longer', ONE_SUIT, {}, 'sets of 1 suit'],
  ['a fast win if a single suit takes longer', '12355677899万 78条 5筒', {}, 'sets of 3 suits'],
  ['a fast win if the game pays no more for a single suit', ONE_SUIT, { worth: 1 }, 'sets of 2 suits'],
  ['triplets', '222555万 99条 88筒 1134条', {}, 'triplets of 3 suits'],
  ['seven pairs', '22335577万 99条 88筒 13条', {}, 'pairs of 3 suits'],
  ['a dragon', '12345678万 234条 569筒', { countsDragon: true }, 'dragon of 3 suits'],
  ['a fast win if the game pays no more for a dragon', '12345678万 234条 569筒', {}, 'sets of 3 suits'],
])('bots aim for %s', (_, text, { worth = 0, countsDragon }, aim) => {
  const hand = createHand({ 0: text });
  // The hand has already begun, but `worthOf` reads the rules whenever it is called, so the
  // replacement still counts for the plan.
  (hand as any).rules = { ...RULES, countsDragon };
  // With 0, the real `worthOf` stays. With 1, every hand pays the same, so no pattern is worth a
  // detour.
  if (worth) hand.worthOf = () => ({ kinds: [], times: worth });

  const { groups, dragonRuns, suits } = choosePlan(hand, 0);
  expect(`${dragonRuns ? 'dragon' : groups} of ${suits.length} suit${suits.length > 1 ? 's' : ''}`).toBe(aim);
});

test('bots don’t break up three equal tiles for seven pairs as long as many pairs are missing', () => {
  // Only three pairs are here (8万, 1筒 and 西), four short of seven.
  const hand = createHand({ 0: '1888万 18条 119筒 东西西北 中' });
  expect(chooseMove(hand, 0)).not.toEqual({ code: OPT_CHU_PAI, tiles: tileValues('8万') });
});

test('bots don’t break up three equal tiles late in a hand if one more tile would make it ready', () => {
  const hand = createHand({ 0: '123万 1224条 4556筒 999筒' });
  // Dealing takes 53 of the 136 tiles. Cutting the remaining 83 to 30 makes it late in the hand,
  // since `tilesLeft` is the length of this array.
  (hand as any).wall.tiles.length = 30;
  expect(chooseMove(hand, 0)).toEqual({ code: OPT_CHU_PAI, tiles: tileValues('1条') });
});

test.each([
  ['bots finish hands with four players', Hand, 4, []],
  ['bots finish hands with three players and flowers', FlowerHand, 3, FLOWERS],
])('every hand reaches a valid end: %s', (_, Referee, players, flowers) => {
  const codes = new Set<number>();
  let won = 0;
  for (let seed = 1; seed <= 80; seed++) {
    // Flowers follow the shuffled tiles, so they are drawn last and only long hands reach them.
    const tiles = [...wall(seed), ...flowers];
    const hand = new Referee(
      seed % players,
      { tiles },
      { ...RULES, mustLayAsideFirst: true },
      (id) => codes.add(id),
      players,
    );
    hand.deal();
    hand.begin();
    const onTable = playOut(hand);
    // No tile may be lost or duplicated: those on the table and those in the wall must add up to
    // the full set.
    expect(onTable.length + hand.tilesLeft).toBe(136 + flowers.length);
    // Compared with null because seat 0 is a valid winner.
    if (hand.outcome!.winner !== null) won++;
  }

  // Lists the moves that never occurred in any of the 80 hands, so a failure names them.
  expect([OPT_CHU_PAI, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_HU].filter((code) => !codes.has(code))).toEqual([]);
  expect(won).toBeGreaterThan(50);
});

test('the best of several claims wins, even if another one was made earlier', () => {
  const hand = createHand({
    0: '147万 147条 147筒 东南西北 5万',
    1: '46万 258条 258筒 东南西北中',
    2: '55万 369条 369筒 东南西北中',
  });

  hand.answer(0, OPT_CHU_PAI, tileValues('5万'));
  expect([offeredCodes(hand, 1), offeredCodes(hand, 2), offeredCodes(hand, 3)]).toEqual([
    [OPT_CHI, OPT_GUO],
    [OPT_PENG, OPT_GUO],
    [],
  ]);

  // The run ranks 1 * 4 - 1 = 3, but seat 2 could still claim a triplet with 2 * 4 - 2 = 6. The
  // referee therefore waits, and the turn stays with the discarder.
  hand.answer(1, OPT_CHI, tileValues('456万'));
  expect(hand.turn).toBe(0);
  hand.answer(2, OPT_PENG, tileValues('555万'));
  expect([hand.turn, hand.board.seats[2]!.melds.length, hand.openChoices.has(1)]).toEqual([2, 1, false]);
});

test('if two players can win on the same discard, the one who comes first after the discarder wins, even if the other one was quicker', () => {
  const hand = createHand({
    0: '147万 147条 147筒 东南西北 5万',
    1: '123万 46万 456条 789筒 东东',
    3: '789万 46万 123条 456筒 南南',
  });

  hand.answer(0, OPT_CHU_PAI, tileValues('5万'));
  // Seat 3's win ranks 3 * 4 - 3 = 9 and seat 1's would rank 3 * 4 - 1 = 11, so the hand can't end
  // before seat 1 has answered.
  hand.answer(3, OPT_HU, tileValues('5万'));
  expect(hand.outcome).toBeNull();
  hand.answer(1, OPT_HU, tileValues('5万'));
  expect(hand.outcome).toMatchObject({ winner: 1, from: 0 });
});

test('a player draws again after a kong, and a kong made by adding a tile can be robbed', () => {
  const hand = createHand({
    0: '5555万 123条 789条 东东南 西 5筒',
    1: '46筒 123万 789万 123筒 白白',
  });

  expect(offeredCodes(hand, 0)).toContain(OPT_AGANG);
  hand.answer(0, OPT_AGANG, tileValues('5555万'));
  // 14 tiles less the 4 of the kong, plus the replacement, make 11.
  expect([hand.turn, handOf(hand.board.seats[0]!).length]).toEqual([0, 11]);

  const other = createHand({
    0: '147万 147条 147筒 东南西北 5筒',
    2: '55筒 123万 789条 东南西北中 5筒',
    1: '46筒 123万 789万 123筒 白白',
    3: '1筒',
  });

  other.answer(0, OPT_CHU_PAI, tileValues('5筒'));
  expect(offeredCodes(other, 1)).toContain(OPT_HU);
  other.answer(1, OPT_GUO, []);
  other.answer(2, OPT_PENG, tileValues('555筒'));
  other.answer(2, OPT_CHU_PAI, tileValues('中'));
  // The seats are copied first, because answers remove entries from the map and the last one opens
  // the next player's turn in it.
  for (const seat of [...other.openChoices.keys()]) other.answer(seat, OPT_GUO, []);

  while (other.turn !== 2) {
    const [seat] = other.openChoices.keys();
    const drawn = other.board.seats[seat!]!.drawn.map(({ value }) => value);
    // Passing is offered only to players who can claim a discard. If it is refused, it is the
    // seat's own turn, and it discards what it has drawn.
    if (!other.answer(seat!, OPT_GUO, [])) other.answer(seat!, OPT_CHU_PAI, drawn);
  }

  expect(offeredCodes(other, 2)).toContain(OPT_BGANG);
  other.answer(2, OPT_BGANG, tileValues('5555筒'));
  // Seat 2 has added its drawn 5筒 to its triplet. Such a tile can only be claimed for a win, so no
  // run is offered although seat 1 holds 4筒 and 6筒.
  expect(offeredCodes(other, 1)).toEqual([OPT_HU, OPT_GUO]);
  other.answer(1, OPT_HU, tileValues('5筒'));
  expect(other.outcome).toMatchObject({ winner: 1, from: 2 });
  expect(other.outcome!.kinds.map(({ name }) => name)).toContain('抢杠胡');
});

test('a win in the first turn counts sixteen times, also for the players after the banker', () => {
  const hand = createHand({ 0: '147万 258条 369筒 东南西北 中', 1: '123万 456万 789条 123筒 5筒 5筒' });
  hand.answer(0, OPT_CHU_PAI, tileValues('中'));
  expect(hand.answer(1, OPT_HU, tileValues('5筒'))).toBe(true);
  // Arrays must match in length here, so these two are the only patterns.
  expect(hand.outcome).toMatchObject({ kinds: [{ name: '地胡' }, { name: '自摸' }], times: 16 });
});

test('moves that weren’t offered are refused', () => {
  const hand = createHand({ 0: '147万 147条 147筒 东南西北 5万' });
  expect(hand.answer(1, OPT_CHU_PAI, [21])).toBe(false);
  expect(hand.answer(0, OPT_CHU_PAI, [99])).toBe(false);
  expect(hand.answer(0, OPT_HU, [25])).toBe(false);
});

test('a wild tile is never claimed or melded, and can force the others to discard what they draw', () => {
  const rules: HandRules = { ...RULES, winOnDiscard: false, turnsUpWild: true, wildDiscardBinds: true };
  const codes = new Set<string>();
  let boundMoves = 0;
  for (let seed = 1; seed <= 40; seed++) {
    const hand = new Hand(seed % 4, { tiles: wall(seed) }, rules, () => {});
    hand.deal();
    // Has to happen between the deal and the first turn, so that tiles already dealt are marked
    // and the first moves take the wild tile into account.
    hand.turnUpWildTile();
    hand.begin();
    const [wild] = hand.board.wild;
    while (!hand.outcome) {
      const [[seat, choices]] = [...hand.openChoices] as [[Seat, { code: number; tiles: number[] }[]]];
      const { drawn } = hand.board.seats[seat]!;
      const isBound = hand.bindingSeat !== null && hand.bindingSeat !== seat;
      const discards = choices.filter(({ code }) => code === OPT_CHU_PAI);
      if (isBound) {
        boundMoves++;
        // A bound seat can discard only the tile it has drawn. The list is empty when it has no
        // discard to choose.
        expect(discards.map(({ tiles }) => tiles[0])).toEqual(discards.length ? [drawn[0]!.value] : []);
      }
      // Bots keep their wild tiles, so some hands discard one here.
      const wildDiscard = seed % 4 === 0 && discards.find(({ tiles }) => tiles[0] === wild);
      const choice = wildDiscard || chooseMove(hand, seat);
      // Discards and wins are exempt, since both can name a wild tile that the player has drawn.
      if (choice.code !== OPT_CHU_PAI && choice.code !== OPT_HU) expect(choice.tiles).not.toContain(wild);
      codes.add(`${choice.code}`);
      hand.answer(seat, choice.code, choice.tiles);
    }
  }

  expect(codes).toContain(`${OPT_HU}`);
  // Makes sure that the check for bound seats has run at least once.
  expect(boundMoves).toBeGreaterThan(0);
});

test.each([
  ['on the last discard of the hand', null],
  ['after declaring a ready hand', 0],
])('nobody can win on a discarded wild tile, not even %s', (_, declared) => {
  // The wall is empty and nothing is dealt, so the hands are set directly and the first discard is
  // also the last.
  const hand = new Hand(0, { tiles: [] }, { ...RULES, wild: tileValues('中') }, () => {});
  const hands = ['147万 147条 147筒 东南西北 中', '123456789万 123条 5筒', '', ''];
  for (const [seat, text] of hands.entries()) hand.board.seats[seat]!.hand = tiles(text);
  hand.board.seats[1]!.declared = declared;
  hand.begin();
  hand.answer(0, OPT_CHU_PAI, tileValues('中'));
  // Seat 1 waits for a pair, which a wild tile would complete, yet it isn't asked. The next draw
  // finds no tiles and ends the hand without a winner.
  expect([hand.openChoices.size, hand.outcome?.winner]).toEqual([0, null]);
});

test('names the kongs of a won hand, because each of them adds 1 to its multiplier', () => {
  const hand = new Hand(0, { tiles: tileValues('1条') }, RULES, () => {});
  hand.board.seats[0]!.melds = ['东东东东', '5555万'].map((kong) => ({ code: OPT_AGANG, tiles: tiles(kong) }));
  // 平胡 counts 1 and each of the two kongs adds 1, which makes 3, while 杠牌 is listed only once.
  const { kinds, times } = hand.worthOf(0, tileValues('123456条 99筒'));
  expect([...kinds.map(({ name }) => name), times]).toEqual(['平胡', '杠牌', 3]);
});
