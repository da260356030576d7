/*
 * Checks the rules of the tile game in two ways: tables of tile values with the expected result
 * for sets, hand types and refused moves, and whole games that are dealt and played. The tables go
 * through the small helper that turns plain values into tiles. Dealt games are random and no seed
 * is fixed, so their assertions must hold for whatever deal comes up.
 */
import { describe, expect, test } from 'vitest';
import { deal } from './deal.ts';
import { copyGame, emptyHand, type Game, valuesOf } from './Game.ts';
import { huTypesOf, isDeclared, mjxxl_hu_type as T } from './huTypes.ts';
import {
  declareHand,
  exchangeTiles,
  findSets,
  isDeadEnd,
  problemOf,
  returnGroup,
  shuffleGrid,
  takeSet,
} from './moves.ts';
import { isSet, shownValuesOf, wildIndexOf } from './sets.ts';
import { isWild, type Tile } from './tiles.ts';

/**
 * Twelve cells are filled first. Of the percentages drawn for them, 0 to 69 ask for a number tile,
 * 70 to 89 for an honor tile and the rest for any tile.
 */
const plan = { strategy1: [12, 70, 20], strategy2: [60, 80] } as const;
/**
 * IDs restart at 1000 with each call, so tiles from separate calls share IDs. That does no harm
 * here, because the rules compare values or the tile objects themselves.
 */
const tiles = (values: readonly number[]): Tile[] => values.map((value, id) => ({ id: 1000 + id, value }));

/** Checks that every tile exists exactly once and that the grid is full. */
function expectAllTiles({ columns, wall, hand }: Game): void {
  const all = [...columns.flat(), ...wall, ...hand.flat()].map((tile) => tile!.id);
  // Both counts are needed: a lost tile together with a duplicated one would still give a length
  // of 144, but fewer distinct IDs.
  expect(new Set(all).size).toBe(144);
  expect(all).toHaveLength(144);
  expect(columns.flat()).toHaveLength(80);
}

test.each([
  [[14, 14], true],
  [[5, 46], true],
  [[46, 47], false],
  [[14, 15], false],
  [[7, 7, 7], true],
  [[7, 50, 7], true],
  [[12, 10, 11], true],
  [[10, 12, 46], true],
  [[10, 13, 46], false],
  [[1, 2, 3], false],
  [[1, 2, 46], false],
  [[18, 21, 22], false],
  [[10, 46, 47], false],
  [[10], false],
  [[], false],
])('the tiles %j form a set that can be taken: %s', (values, expected) => {
  expect(isSet(values)).toBe(expected);
});

// For 11, 12 and a wild tile, the lower tile has the number 2, whose run starts at 1, so the set
// is shown as 10, 11, 12 with the wild tile first.
test.each([
  [[10, 12, 46], [10, 11, 12], 1],
  [[11, 12, 46], [10, 11, 12], 0],
  [[12, 13, 46], [12, 13, 14], 2],
  [[25, 26, 46], [24, 25, 26], 0],
  [[39, 40, 46], [38, 39, 40], 0],
  [[5, 46], [5, 5], 1],
  [[33, 33, 46], [33, 33, 33], 2],
  [[12, 10, 11], [10, 11, 12], -1],
])('the tiles %j are displayed as %j, with the wild tile at index %i', (values, shown, at) => {
  expect(shownValuesOf(values)).toEqual(shown);
  expect(wildIndexOf(values)).toBe(at);
});

describe('hand types', () => {
  const straight = [
    [32, 33, 34],
    [35, 36, 37],
    [38, 39, 40],
  ];

  const winds = [
    [1, 1, 1],
    [2, 2, 2],
    [3, 3, 3],
  ];

  // The order of the expected types matters: they follow the order of the type tests, and the
  // plain type is appended last.
  test.each<[string, number[][], number[]]>([
    [
      'a hand without a special pattern counts as plain',
      [
        [10, 11, 12],
        [21, 22, 23],
        [33, 33, 33],
        [5, 5, 5],
        [18, 18],
      ],
      [T.PIN_HU],
    ],
    [
      'a straight in a mixed hand counts as a straight and as plain',
      [...straight, [25, 25, 25], [22, 22]],
      [T.YI_TIAOLONG, T.PIN_HU],
    ],
    [
      'a straight in a single suit counts as a straight and as a single suit',
      [...straight, [36, 36, 36], [33, 33]],
      [T.QING_YISE, T.YI_TIAOLONG],
    ],
    [
      'a hand of nine gates doesn’t also count as a straight or as a single suit',
      [
        [32, 32, 32],
        [33, 34, 35],
        [36, 37, 38],
        [40, 40, 40],
        [39, 39],
      ],
      [T.JL_BAODENG],
    ],
    [
      'a hand of triplets in a single suit has a type of its own',
      [
        [10, 10, 10],
        [12, 12, 12],
        [14, 14, 46],
        [16, 16, 16],
        [18, 18],
      ],
      [T.QING_PENGPENG_HU],
    ],
    [
      'a hand of one suit with honors counts as a half flush',
      [
        [10, 11, 12],
        [14, 15, 16],
        [16, 17, 18],
        [1, 1, 1],
        [5, 5],
      ],
      [T.HUN_YISE],
    ],
    ['a hand with triplets of all four winds counts as big four winds', [...winds, [4, 4, 46], [32, 32]], [T.DA_SIXI]],
    [
      'a hand with four winds and a pair of dragons counts as big four winds and as all honors',
      [...winds, [4, 4, 4], [5, 5]],
      [T.DA_SIXI, T.ZI_YISE],
    ],
    [
      'a hand with three winds and a pair of the fourth counts as small four winds',
      [...winds, [32, 33, 34], [4, 4]],
      [T.HUN_YISE, T.XIAO_SIXI],
    ],
    ['a hand with only honors counts as all honors', [...winds, [5, 5, 5], [6, 6]], [T.ZI_YISE]],
    [
      'a hand with triplets of all three dragons counts as big three dragons',
      [
        [5, 5, 5],
        [6, 6, 6],
        [7, 7, 46],
        [10, 11, 12],
        [25, 25],
      ],
      [T.DA_SANYUAN],
    ],
    [
      'a hand with two triplets and one pair of dragons counts as small three dragons',
      [
        [5, 5, 5],
        [6, 6, 6],
        [10, 11, 12],
        [23, 24, 25],
        [7, 46],
      ],
      [T.XIAO_SANYUAN],
    ],
  ])('%s', (_, groups, types) => {
    expect(huTypesOf({ hand: groups.map(tiles) })).toEqual(types);
  });

  test('a hand counts as plain if its other hand types only count on later tower floors', () => {
    const hand = [...straight, [36, 36, 36], [33, 33]].map(tiles);
    // The hand matches both the single suit and the straight. With only the straight unlocked,
    // nothing but a straight is left, so the plain type is added.
    expect(huTypesOf({ hand }, (type) => type === T.YI_TIAOLONG)).toEqual([T.YI_TIAOLONG, T.PIN_HU]);
    expect(huTypesOf({ hand }, () => false)).toEqual([T.PIN_HU]);
  });

  test('a hand of triplets in one suit reaches both the goal for triplets and the goal for a single suit', () => {
    const hands = [[T.PIN_HU], [T.QING_PENGPENG_HU]];
    expect([T.QING_YISE, T.PENGPENG_HU, T.ZI_YISE].map((type) => isDeclared(type, hands))).toEqual([true, true, false]);
  });
});

test('no move loses or duplicates a tile', () => {
  const game = deal(plan);
  expectAllTiles(game);

  let declared = 0;
  for (let turn = 0; turn < 300; turn++) {
    // Once all five groups are filled, no candidate has a free group, so the search finds nothing
    // and the hand is declared below.
    const set = findSets(game).find((candidate) => problemOf(game, candidate) === null);
    // The wall can't run out: with 80 tiles in the grid and at most 14 in the hand, it keeps at
    // least 50.
    if (set) takeSet(game, set, plan);
    else if (game.hand.every((group) => group.length)) {
      declareHand(game);
      declared++;
    } else if (turn % 2)
      returnGroup(
        game,
        game.hand.findIndex((group) => group.length),
      );
    else shuffleGrid(game, plan);
    if (turn % 10 === 0) exchangeTiles(game, { column: 0, row: 0 }, { column: 15, row: 4 });
    expectAllTiles(game);
  }

  // A hand takes five sets and a declaration, so 300 turns allow at most 50. The lower bound shows
  // that the loop really completes hands.
  expect(declared).toBeGreaterThan(10);
});

test('tiles above a taken set fall, and after an undo the new tiles are taken from the wall in order', () => {
  const game = deal(plan);
  const [a, b, c, d, e] = game.columns[3]! as Tile[];
  // The copy has its own arrays but shares the tile objects, so c and e are still found by
  // identity after the game is restored.
  const before = copyGame(game);

  // Taking a set doesn't check that it is valid, so any two tiles will do, whatever was dealt.
  takeSet(game, [c!, e!], plan);
  expect(game.columns[3]!.slice(2)).toEqual([a, b, d]);
  expect(game.columns[2]).toEqual(before.columns[2]);
  // Restoring from a second copy keeps the saved wall intact, as forced refills remove tiles from
  // the front of the game's wall.
  Object.assign(game, copyGame(before), { forced: 2 });
  takeSet(game, [c!, e!], plan);
  // Empty cells are filled from the bottom up.
  expect(game.columns[3]!.slice(0, 2)).toEqual([before.wall[1], before.wall[0]]);
});

test.each([
  ['the player can’t take a set with two wild tiles from the grid', [46, 47], '一句话中不能使用两个赖子'],
  ['the player can’t take tiles from the grid that form no set', [10, 12], ''],
  ['the player can’t take a second pair from the grid into the hand', [25, 25], ''],
  [
    'the player can’t take a fifth copy of a tile from the grid into the hand',
    [10, 10, 46],
    '手牌中相同牌值不能超过4张！',
  ],
  ['the player can take a valid set of tiles from the grid', [25, 25, 25], null],
])('%s', (_, values, problem) => {
  const hand = emptyHand();
  // Together with the pair below, the hand holds three tiles of value 10 and only its three-tile
  // groups 1 to 3 are free.
  hand[0] = tiles([10, 11, 12]);
  hand[4] = tiles([10, 10]);
  expect(problemOf({ columns: [], wall: [], hand, forced: 0 }, tiles(values))).toBe(problem);
});

test('the game counts a grid without sets as a dead end, unless the hand is complete', () => {
  const columns = [
    [10, 21],
    [1, 32],
  ].map((values, at) => values.map((value, row) => ({ id: 2 * at + row, value })));
  // The game uses this very column array, so replacing a tile in it later changes the game too.
  const game: Game = { columns, wall: [], hand: emptyHand(), forced: 0 };
  expect(isDeadEnd(game)).toBe(true);

  const whole = [
    [10, 11, 12],
    [13, 14, 15],
    [16, 17, 18],
    [1, 1, 1],
    [5, 5],
  ].map(tiles);

  expect(isDeadEnd({ ...game, hand: whole })).toBe(false);
  columns[0]![0] = { id: 9, value: 46 };
  // This check would also pass for an empty list; the dead-end check after it proves that the wild
  // tile does form sets.
  expect(findSets(game).every((set) => valuesOf(set).some(isWild))).toBe(true);
  expect(isDeadEnd(game)).toBe(false);
});
