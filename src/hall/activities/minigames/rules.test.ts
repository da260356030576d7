/*
 * Checks the rules of several hall minigames as plain functions, without opening a window: the
 * dice track, the hints and tiles of the card-flipping game, the next spin of the prize wheel, and
 * the boat race. Each test passes in small data objects and compares the returned values.
 */
import { expect, test } from 'vitest';
import { MiniGameError, ShowType } from '../../../core/constants/miniGames.ts';
import { boatMovement, distanceMarks } from './boats/race.ts';
import { cellCount, cellPosition, facesLeft, getStep, type Track } from './dice/track.ts';
import { cardTile, type FlipData, flipHint, flipRefusal, flipsLeft } from './flip/flips.ts';
import { nextSpinType } from './wheels/lottery.ts';

/**
 * The expected cell counts equal the number of cells on the border of such a grid: 2 * (9 + 5) - 4
 * = 24 here, and 2 * (8 + 4) - 4 = 20 for `RIVER`.
 */
const BOARD: Track = { columns: 9, rows: 5, start: 1, leftwardCells: [10, 21] };
const RIVER: Track = { columns: 8, rows: 4, start: 3, leftwardCells: [6, 16] };

test.each([
  ['board with 24 cells', BOARD, 24],
  ['board with 20 cells', RIVER, 20],
] as const)(
  'in dice games, the cells of a %s form a closed track, and the piece faces the way it moves',
  (_, track, count) => {
    expect(cellCount(track)).toBe(count);

    for (let cell = 0; cell < count; cell++) {
      const [x, y] = cellPosition(track, cell);
      const [nextX, nextY] = cellPosition(track, (cell + 1) % count);
      // A sum of 1 means that neighboring cells touch along a side, never diagonally. The modulo
      // also checks the step from the last cell back to cell 0.
      expect(Math.abs(nextX - x) + Math.abs(nextY - y)).toBe(1);
      // The direction is asked for the cell that the piece arrives at. Vertical steps are left
      // out, because they go neither left nor right.
      if (nextX !== x) expect(facesLeft(track, (cell + 1) % count)).toBe(nextX < x);
    }

    // Steps wrap around the track: from `count - 2` to cell 3 there are two steps to cell 0 and
    // three more, so 5. Staying on the same cell gives 0, not a full round.
    expect([getStep(track, count - 2, 3), getStep(track, 5, 5), getStep(track, 0, 4)]).toEqual([5, 0, 4]);
  },
);

/**
 * The higher tier comes first, so the hints can't rely on ascending order: with 4.1 paid, the next
 * tier is 6, not 30.
 */
const flips = (overrides: Partial<FlipData>): FlipData => ({
  money: [
    { num: 30, tnum: 2 },
    { num: 6, tnum: 1 },
  ],
  all_pay: 0,
  max_num: 0,
  use_num: 0,
  score: 0,
  ...overrides,
});

test.each([
  [flips({ all_pay: 4.1 }), '再充值1.9元即可获得1次翻牌机会'],
  [flips({ all_pay: 10, max_num: 1, use_num: 1 }), '再充值20元即可获得2次翻牌机会'],
  [flips({ all_pay: 30, max_num: 3, use_num: 3 }), '今日翻牌次数已用完，请明日再来'],
  [flips({ all_pay: 30, max_num: 3, use_num: 1 }), ''],
])(
  'in the card-flipping game, a player with the details %j sees the hint "%s" about getting more flips',
  (data, expected) => {
    // In the first case, 6 - 4.1 is slightly more than 1.9 in floating point, so the exact text
    // also checks that the amount is rounded.
    expect(flipHint(data)).toBe(expected);
  },
);

test('if the server refuses to turn over a card, the player sees how to get more flips only if none were left', () => {
  const data = flips({ all_pay: 10, max_num: 1 });
  expect([flipRefusal(data, 1), flipRefusal(data, MiniGameError.NO_TURN)]).toEqual([null, { reason: flipHint(data) }]);
});

test('the card-flipping game has four tiles of each wind, one green dragon and one red dragon', () => {
  // The 18 cards are numbered from 1: four winds with four tiles each, plus two dragons, hence six
  // different values. Card 0 gives tile 0.
  const tiles = Array.from({ length: 18 }, (_, at) => cardTile(at + 1));
  expect([tiles.filter((tile) => tile === 1).length, new Set(tiles).size, cardTile(0)]).toEqual([4, 6, 0]);
  // More flips used than granted gives 0 rather than -1.
  expect(flipsLeft(flips({ max_num: 1, use_num: 2 }))).toBe(0);
});

test.each([
  ['is free while the player has free spins', { free_rem_num: 1 }, ShowType.Free],
  ['is free for VIP players with extra spins', { free_rem_num: 0, vip_add: 2 }, ShowType.Free],
  [
    'costs an advertisement if there are no free spins left',
    { free_rem_num: 0, lottery_rem_num: [0, 2], other: [{ type: 2 }, { type: 1 }] },
    ShowType.Ad,
  ],
  [
    'isn’t offered if it requires sharing, which isn’t possible here',
    { free_rem_num: 0, lottery_rem_num: [2, 0], other: [{ type: 2 }] },
    ShowType.None,
  ],
  [
    'isn’t offered if no spins are left',
    { free_rem_num: 0, lottery_rem_num: [0, 0], other: [{ type: 1 }, { type: 2 }] },
    ShowType.None,
  ],
])('the next spin of the prize wheel %s', (_, data, mode) => {
  // The counts in `lottery_rem_num` belong to the entries of `other` at the same index. With [0,
  // 2] and the types 2 and 1, only type 1 has spins left, which is the advertisement.
  expect(nextSpinType(data, false)).toBe(mode);
});

test('a racing boat that has moved on slides in from its old position, or from behind if others have overtaken it', () => {
  const now = { dis: 3700, lane: 1 };
  expect(boatMovement(now, { dis: 3700, lane: 1 })).toBeNull();
  // The gain is 3700 - 1200 = 2500. The lane went from 3 to 1, so nobody has overtaken this boat.
  expect(boatMovement(now, { dis: 1200, lane: 3 })).toMatchObject({ gain: 2500, from: 0.325 });
  expect(boatMovement(now, { dis: 1200, lane: 0 })!.from).toBeCloseTo(0.1);
  // An old distance beyond the new one doesn't give a negative gain: the boat starts from 0 and
  // gains the whole 3700.
  expect(boatMovement(now, { dis: 9000, lane: 5 })).toEqual({ gain: 3700, from: 0 });
});

test.each([
  [0, 0, [0, 500, 1000]],
  [1200, 3700, [1000, 1500, 2000, 2500, 3000, 3500, 4000]],
])('for a boat that has moved from %i to %i meters, the course has marks at %j', (before, now, marks) => {
  // Marks are 500 meters apart and enclose the movement: 1200 is rounded down to 1000 and 3700 up
  // to 4000. A boat that hasn't left the start still gets three marks.
  expect(distanceMarks(before, now)).toEqual(marks);
});
