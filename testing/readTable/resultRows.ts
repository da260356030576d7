import { sum } from '../../src/core/tools/sum.ts';
import type { Node } from '../../src/engine/Node.ts';
import { formatAmount, formatSigned } from '../../src/table/coins/amounts.ts';
import { ascending, type KnownSeat, ordinaryTiles } from './KnownSeat.ts';
import { amountIn, canvas, difference, looksIn, unmarkedTiles } from './looks.ts';

/** How the rows name the player at each position on the screen. */
const DIRECTIONS = [['自己', '本家'], ['下家'], ['对家'], ['上家']];
/** Marks that rows have instead, after a hunt for a streamer. */
const HUNT_MARK = /^目标$|(成功|失败)$/;
const MULTIPLIER = /^(\d+)[倍分]$/;

/** Returns the open windows that have a row for each player: the settlement, and the details of the hand. */
export const resultWindows = (): Node[] => canvas().children.filter((window) => rowsIn(window).length > 0);

function rowsIn(window: Node): Node[] {
  const rows = window.active ? (window.child('root@')?.child('rows@')?.children ?? []) : [];
  return rows.flatMap((row) => row.child('player') ?? []);
}

/** Lists what is wrong in the rows of such a window. `stake` is how much a point of the score is worth. */
export function differencesInRows(window: Node, seats: readonly KnownSeat[], stake: number): string[] {
  const rows = rowsIn(window);
  const names = rows.map((row) => looksIn(row.child('lb_name@Label')).texts[0]);
  const knownNames = seats.map(({ name }) => name);
  const wrongNames = difference(`names in ${window.name}`, [...names].sort(), knownNames.sort());
  if (wrongNames.length) return wrongNames;

  return rows.flatMap((row, index) => {
    const seat = seats.find(({ name }) => name === names[index])!;
    const differences = [...differencesInPlayer(row, seat), ...differencesInResult(row, seat, stake)];
    return differences.map((text) => `${window.name}, ${seat.name}, ${text}`);
  });
}

/** Compares where the player sat, whether they were the banker, and their tiles. */
function differencesInPlayer(row: Node, { position, marks, tilesAtEnd, tilesMarkedAtEnd }: KnownSeat): string[] {
  const looks = looksIn(row);
  const directions = looks.texts.filter((text) => DIRECTIONS.flat().includes(text));
  const wrongDirections = directions.filter((text) => !DIRECTIONS[position]!.includes(text));
  const isNamed = directions.length > 0 || looks.texts.some((text) => HUNT_MARK.test(text));

  return [
    ...difference('direction', isNamed ? wrongDirections : ['none'], []),
    ...difference('banker', looks.marks.includes('zhuang'), marks.includes('zhuang')),
    ...difference('tiles without a mark', unmarkedTiles(row.child('tiles@')!, tilesMarkedAtEnd), []),
    ...(tilesAtEnd
      ? difference('tiles', ascending(ordinaryTiles(looksIn(row.child('tiles@')).tiles)), tilesAtEnd)
      : []),
  ];
}

/** Compares the result and its parts, the balance and the multiplier. Each window only shows some of them. */
function differencesInResult(row: Node, seat: KnownSeat, stake: number): string[] {
  const [result = ''] = looksIn(row.child('lb_score@Label')).texts;
  const [balance] = looksIn(row.child('lb_coins@Label')).texts;
  const patterns = looksIn(row.child('kinds@')).texts;

  const multipliers = [...patterns, result].flatMap((text) => MULTIPLIER.exec(text)?.[1] ?? []).map(Number);
  const isAmount = !multipliers.length && amountIn(result) !== null;
  // The patterns may contain the parts of the result, in coins or in points.
  const parts = patterns.flatMap((text) => text.match(/[+-]\d+/g) ?? []).map(Number);
  const total = sum(parts);
  const missingPatterns = (seat.win?.names ?? []).filter((name) => !patterns.some((text) => text.includes(name)));
  const isTotalRight = total === seat.result || total * stake === seat.result;

  return [
    ...(isAmount ? difference('result', result, formatSigned(seat.result)) : []),
    ...(isAmount ? difference('balance', balance, formatAmount(seat.balance)) : []),
    ...(parts.length && !isTotalRight ? difference('parts', parts, seat.result) : []),
    ...(multipliers.length ? difference('multipliers', multipliers, [seat.win?.times]) : []),
    ...difference('missing patterns', missingPatterns, []),
  ];
}
