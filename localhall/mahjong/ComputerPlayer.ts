import type { SeatTiles } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf, PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { distance, type WinRules, without } from '../../src/table/rules/hand.ts';
import type { Choice, Hand } from './Hand.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_GUO, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_BGANG } = Opt_Enum_MJ;
const { OPT_BAOTING, LIANG_DAO, SHANG_DA_TAI, OPT_JIABEI } = Opt_Enum_MJ;
/** What binds a hand, or lets a win go for a dearer one. */
const BOLD: readonly number[] = [OPT_BAOTING, LIANG_DAO, SHANG_DA_TAI, OPT_JIABEI];
/** From here on the others may be ready, and what nobody wants counts more. */
const LATE = 32;

/** What a sensible player does who sees what this seat sees. */
export function decide(hand: Hand, seat: Seat): Choice {
  const choices = hand.open.get(seat)!;
  const choice = hand.advise(seat) ?? choices.find(({ code }) => code === OPT_HU);
  if (choice) return choice;
  // A question of the game's own, or tiles that must be laid aside: what is wise comes first.
  const isOrdinary = choices.some(({ code, tiles }) => code === OPT_CHU_PAI || (code !== OPT_GUO && tiles.length));
  const canPass = choices.some(({ code }) => code === OPT_CHU_PAI || code === OPT_GUO);
  if (!isOrdinary || !canPass) return choices[0]!;
  const values = hand.valuesOf(seat);
  const { winRules: rules } = hand;
  const discards = choices.filter(({ code }) => code === OPT_CHU_PAI).map(({ tiles }) => tiles[0]!);
  if (discards.length) {
    const kong = choices.find((choice) => choice.code !== OPT_CHU_PAI && keepsPace(values, choice, rules));
    return kong ?? { code: OPT_CHU_PAI, tiles: [chooseDiscard(hand, seat, values, discards)] };
  }
  const now = distance(values, rules);
  const claims = choices.filter(({ code }) => code !== OPT_GUO);
  // A claim opens the hand: it must bring the win nearer. A kong also brings a tile.
  const better = claims.find((choice) => afterClaim(hand, seat, choice) < now + (choice.code === OPT_MGANG ? 1 : 0));
  return better ?? { code: OPT_GUO, tiles: [] };
}

/** What is played for somebody who is away: as `decide`, but bold only where nothing else can win. */
export function standIn(hand: Hand, seat: Seat): Choice {
  const needed = hand.needed(seat);
  if (needed) return needed;
  const choices = hand.open.get(seat)!;
  hand.open.set(
    seat,
    choices.filter(({ code }) => !BOLD.includes(code)),
  );
  const choice = decide(hand, seat);
  hand.open.set(seat, choices);
  return choice;
}

/** A kong takes tiles away from runs, but brings one to draw. */
function keepsPace(values: number[], { code, tiles }: Choice, rules: WinRules): boolean {
  const used = code === OPT_BGANG ? tiles.slice(-1) : tiles;
  const left = used.reduce<number[]>((rest, value) => without(rest, value), values);
  return distance(left, rules) <= distance(values, rules);
}

function afterClaim(hand: Hand, seat: Seat, { code, tiles }: Choice): number {
  const values = hand.valuesOf(seat);
  const used = without(tiles, hand.claimedOf(seat, tiles));
  const left = used.reduce<number[]>((rest, value) => without(rest, value), values);
  if (code !== OPT_CHI && code !== OPT_PENG) return distance(left, hand.winRules);
  return Math.min(...[...new Set(left)].map((value) => distance(without(left, value), hand.winRules)));
}

/** Wild tiles are kept as long as there are others. */
export function chooseDiscard(hand: Hand, seat: Seat, values: number[], discards: number[]): number {
  const { wild } = hand.board;
  const plain = discards.filter((value) => !wild.includes(value));
  return bestDiscard(hand, seat, values, plain.length ? plain : discards);
}

/** Nearest to the win, then the most tiles that help; late in the hand what is safe, unless the hand is ready. */
function bestDiscard(hand: Hand, seat: Seat, values: number[], discards: number[]): number {
  const seen = countsOf([...values, ...visible(hand.board.seats)]);
  const isLate = hand.left < LATE;
  const rated = discards.map((value) => {
    const rest = without(values, value);
    const away = distance(rest, hand.winRules);
    const danger = isLate && away > 1 ? dangerOf(value, seen) : 0;
    return { value, rest, away: away + danger };
  });
  const nearest = Math.min(...rated.map(({ away }) => away));
  const best = rated.filter(({ away }) => away === nearest);
  if (best.length === 1) return best[0]!.value;
  const worth = best.map(({ value, rest }) => ({
    value,
    helps: helpers(rest, seen, hand.winRules) * 10 - useOf(value, values),
  }));
  return worth.sort((a, b) => b.helps - a.helps || ((a.value + seat) % 7) - ((b.value + seat) % 7))[0]!.value;
}

const visible = (seats: SeatTiles[]): number[] =>
  seats
    .flatMap(({ discards, melds }) => [...discards, ...melds.flatMap(({ tiles }) => tiles)])
    .map(({ value }) => value);

/** How many unseen tiles bring the hand nearer to a win. */
function helpers(rest: number[], seen: Uint8Array, rules: WinRules): number {
  const now = distance(rest, rules);
  const { values = PLAIN_VALUES, copies = 4 } = rules;
  return values
    .filter((value) => isNear(rest, value) && distance([...rest, value], rules) < now)
    .reduce((sum, value) => sum + copies - seen[value]!, 0);
}

const isNear = (hand: number[], value: number) => hand.some((other) => Math.abs(other - value) <= 2);

/** How well a tile fits to the rest: the middle of a suit makes more runs. */
function useOf(value: number, hand: number[]): number {
  const middle = value < 8 ? 0 : 4 - Math.abs(((value - 10) % 11) - 4);
  return middle + 2 * hand.filter((other) => Math.abs(other - value) <= 2).length;
}

/** What has been seen often nobody waits for. */
const dangerOf = (value: number, seen: Uint8Array) => (seen[value]! >= 3 ? 0 : seen[value]! === 2 ? 0.4 : 0.9);
