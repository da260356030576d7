import type { SeatTiles } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf, PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { missingToWin, type WinRules, withoutTile } from '../../src/table/rules/hand.ts';
import type { Choice, Hand } from './Hand.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_GUO, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_BGANG } = Opt_Enum_MJ;
const { OPT_BAOTING, LIANG_DAO, SHANG_DA_TAI, OPT_JIABEI } = Opt_Enum_MJ;
/** Risky moves: they restrict the hand from then on, or pass up a win for a more valuable one. */
const RISKY_MOVES: readonly number[] = [OPT_BAOTING, LIANG_DAO, SHANG_DA_TAI, OPT_JIABEI];
/** Once fewer tiles than this are left, other players may have ready hands, so safe discards are preferred. */
const LATE_TILES_LEFT = 32;

/** Chooses a sensible move, knowing only what this seat can see. */
export function chooseMove(hand: Hand, seat: Seat): Choice {
  const choices = hand.openChoices.get(seat)!;
  const choice = hand.findBestMove(seat) ?? choices.find(({ code }) => code === OPT_HU);
  if (choice) return choice;
  // If the game asks a question of its own, or if tiles must be laid aside, the first choice is the best.
  const isOrdinary = choices.some(({ code, tiles }) => code === OPT_CHU_PAI || (code !== OPT_GUO && tiles.length));
  const canPass = choices.some(({ code }) => code === OPT_CHU_PAI || code === OPT_GUO);
  if (!isOrdinary || !canPass) return choices[0]!;
  const values = hand.valuesOf(seat);
  const { winRules: rules } = hand;
  const discards = choices.filter(({ code }) => code === OPT_CHU_PAI).map(({ tiles }) => tiles[0]!);
  if (discards.length) {
    const kong = choices.find((choice) => choice.code !== OPT_CHU_PAI && keepsDistance(values, choice, rules));
    return kong ?? { code: OPT_CHU_PAI, tiles: [chooseDiscard(hand, seat, values, discards)] };
  }
  const currentDistance = missingToWin(values, rules);
  const claims = choices.filter(({ code }) => code !== OPT_GUO);
  // A claim has to bring the hand closer to a win. A kong may leave it as close as before, because it also draws a
  // tile.
  const better = claims.find(
    (choice) => afterClaim(hand, seat, choice) < currentDistance + (choice.code === OPT_MGANG ? 1 : 0),
  );
  return better ?? { code: OPT_GUO, tiles: [] };
}

/** Chooses a move in auto-play: like `chooseMove`, but without risky moves unless the hand couldn't win otherwise. */
export function chooseForAbsent(hand: Hand, seat: Seat): Choice {
  const needed = hand.requiredChoice(seat);
  if (needed) return needed;
  const choices = hand.openChoices.get(seat)!;
  hand.openChoices.set(
    seat,
    choices.filter(({ code }) => !RISKY_MOVES.includes(code)),
  );
  const choice = chooseMove(hand, seat);
  hand.openChoices.set(seat, choices);
  return choice;
}

/** Whether a kong leaves the hand as close to a win as before. It takes tiles away from runs, but also draws one. */
function keepsDistance(values: number[], { code, tiles }: Choice, rules: WinRules): boolean {
  const used = code === OPT_BGANG ? tiles.slice(-1) : tiles;
  const remaining = used.reduce<number[]>((rest, value) => withoutTile(rest, value), values);
  return missingToWin(remaining, rules) <= missingToWin(values, rules);
}

function afterClaim(hand: Hand, seat: Seat, { code, tiles }: Choice): number {
  const values = hand.valuesOf(seat);
  const used = withoutTile(tiles, hand.claimedOf(seat, tiles));
  const remaining = used.reduce<number[]>((rest, value) => withoutTile(rest, value), values);
  if (code !== OPT_CHI && code !== OPT_PENG) return missingToWin(remaining, hand.winRules);
  return Math.min(
    ...[...new Set(remaining)].map((value) => missingToWin(withoutTile(remaining, value), hand.winRules)),
  );
}

/** Keeps wild tiles as long as there are others to discard. */
export function chooseDiscard(hand: Hand, seat: Seat, values: number[], discards: number[]): number {
  const { wild } = hand.board;
  const plain = discards.filter((value) => !wild.includes(value));
  return bestDiscard(hand, seat, values, plain.length ? plain : discards);
}

/**
 * Prefers the discard that keeps the hand closest to a win, then the one that leaves the most useful draws. Late in the
 * hand, it prefers safe discards unless the hand is ready.
 */
function bestDiscard(hand: Hand, seat: Seat, values: number[], discards: number[]): number {
  const seenCounts = countsOf([...values, ...visibleTiles(hand.board.seats)]);
  const isLate = hand.tilesLeft < LATE_TILES_LEFT;
  const ratedDiscards = discards.map((value) => {
    const rest = withoutTile(values, value);
    const tilesAway = missingToWin(rest, hand.winRules);
    const danger = isLate && tilesAway > 1 ? dangerOf(value, seenCounts) : 0;
    return { value, rest, away: tilesAway + danger };
  });
  const nearest = Math.min(...ratedDiscards.map(({ away: tilesAway }) => tilesAway));
  const best = ratedDiscards.filter(({ away: tilesAway }) => tilesAway === nearest);
  if (best.length === 1) return best[0]!.value;
  const candidates = best.map(({ value, rest }) => ({
    value,
    helps: countUsefulDraws(rest, seenCounts, hand.winRules) * 10 - usefulnessOf(value, values),
  }));
  return candidates.sort((a, b) => b.helps - a.helps || ((a.value + seat) % 7) - ((b.value + seat) % 7))[0]!.value;
}

const visibleTiles = (seats: SeatTiles[]): number[] =>
  seats
    .flatMap(({ discards, melds }) => [...discards, ...melds.flatMap(({ tiles }) => tiles)])
    .map(({ value }) => value);

/** The number of unseen tiles that bring the hand closer to a win. */
function countUsefulDraws(rest: number[], seenCounts: Uint8Array, rules: WinRules): number {
  const currentDistance = missingToWin(rest, rules);
  const { values = PLAIN_VALUES, copies = 4 } = rules;
  return values
    .filter((value) => isNear(rest, value) && missingToWin([...rest, value], rules) < currentDistance)
    .reduce((sum, value) => sum + copies - seenCounts[value]!, 0);
}

const isNear = (hand: number[], value: number) => hand.some((other) => Math.abs(other - value) <= 2);

/** How well a tile fits in with the others. The middle of a suit can form more runs. */
function usefulnessOf(value: number, hand: number[]): number {
  const middle = value < 8 ? 0 : 4 - Math.abs(((value - 10) % 11) - 4);
  return middle + 2 * hand.filter((other) => Math.abs(other - value) <= 2).length;
}

/** The more copies of a tile have been seen, the less likely it is that others wait for it. */
const dangerOf = (value: number, seenCounts: Uint8Array) =>
  seenCounts[value]! >= 3 ? 0 : seenCounts[value]! === 2 ? 0.4 : 0.9;
