import type { TableRows } from '../resources.ts';
import { common, low, middle } from './roomRule.mahjong.ts';

/**
 * The cap limits what a player pays for a single win, except for wins that are multiplied by a card. The minimum
 * balance covers several wins, because the players play on after each one.
 */
const capped = (room: typeof low, ceilingmultiple: number) => ({
  ...common,
  ...room,
  ceilingmultiple,
  ceilingcoins: ceilingmultiple * room.golddeposit,
  mincoins: 200 * room.golddeposit,
  bell: [5109],
});

const treasures = { gameid: 4123, playId: 407, rulename: '多宝血流' };
const animals = { gameid: 4146, playId: 408, rulename: '十二生肖' };
const stars = { gameid: 4150, playId: 409, rulename: '十二星座' };

/** Doubling a hand (`itemuse`) costs about as much as it brings on average. In the lowest rooms, no card is worth it. */
export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1051, ...capped(low, 32), ...treasures },
  { roomid: 1052, ...capped(middle, 32), ...treasures, itemuse: [901, 1, 1] },
  { roomid: 1061, ...capped(low, 64), ...animals },
  { roomid: 1062, ...capped(middle, 64), ...animals, itemuse: [901, 2, 1] },
  { roomid: 1071, ...capped(low, 64), maxcoins: -1, ...stars },
];
