/*
 * Checks the two pure calculations behind the friends table with fixed examples. The first table
 * passes pairs of positions to distanceBetween and compares the wording together with the color.
 * The second replaces the level configuration and compares the decimal level from preciseLevelAt.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { gpsManager } from '../../hall/main/managers/gpsManager.ts';
import { hub } from '../../hub.ts';
import { distanceBetween } from './distances.ts';
import { preciseLevelAt } from './levelBar.ts';

Object.assign(hub, { gpsManager });
const [RED, GREEN, GREY] = ['#FD1037', '#66F13C', '#D8D7CE'];
/**
 * Equals the value that toUnits in position.ts sends for each coordinate the platform didn't
 * supply.
 */
const NO_POSITION = [50_000_000, 50_000_000];

// A hundred-thousandth of a degree to the north is 1.1132 m.
test.each([
  ['players in the same place have a distance of 0 m', [11_400_000, 3_000_000], [11_400_000, 3_000_000], '0m', RED],
  ['distances below 50 m are red', [11_400_000, 3_000_000], [11_400_000, 3_000_032], '36m', RED],
  ['distances from 50 m on are green', [11_400_000, 3_000_000], [11_400_000, 3_000_045], '50m', GREEN],
  ['long distances are shown in kilometers', [11_400_000, 3_000_000], [11_400_000, 3_010_000], '11.13km', GREEN],
  ['the distance to a player without a position is unknown', [11_400_000, 3_000_000], NO_POSITION, '未知', GREY],
  [
    'a player at longitude 0 and latitude 0 counts as a player without a known position',
    [0, 0],
    [11_400_000, 3_000_000],
    '未知',
    GREY,
  ],
  [
    'a player on the prime meridian counts as a player with a known position',
    [0, 1_000_000],
    [0, 1_000_000],
    '0m',
    RED,
  ],
])('%s', (_, [x1, y1], [x2, y2], words, color) => {
  const positionOf = (gps_x = 0, gps_y = 0) => ({ gps_x, gps_y });
  expect(distanceBetween(positionOf(x1, y1), positionOf(x2, y2))).toEqual({ words, color });
});

test.each([
  [0, 1],
  [50, 1.5],
  [100, 2],
  [250, 2.75],
  [300, 3],
  [9999, 3],
])('a player with %i experience points has reached level %d, with the progress as a decimal', (exp, level) => {
  // The levels differ in length, so progress is relative to the current one: 250 points are 150 of
  // the 200 between levels 2 and 3, which gives 2.75. Beyond 300 points, the result stays at 3,
  // the number of rows.
  D.accountLevel = { 1: { level: 1, exp: 0 }, 2: { level: 2, exp: 100 }, 3: { level: 3, exp: 300 } };
  expect(preciseLevelAt(exp)).toBe(level);
});
