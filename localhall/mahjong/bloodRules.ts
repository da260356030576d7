import { suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

/** What friends choose for their blood battle. */
export interface BloodRules {
  /** Nobody pays more for one hand. */
  most: number;
  /** A win on the own draw counts double, or else one stake more. */
  drawnDoubles: boolean;
  /** Who put out the tile of a kong pays alone for a win on the tile that came for it. */
  giverPays: boolean;
  /** Three tiles are exchanged before the first discard. */
  exchanges: boolean;
  /** Hands of nothing but ends, and triplets of 2, 5 and 8. */
  countsEnds: boolean;
  /** Hands without claimed tiles, and hands without ends. */
  countsMiddles: boolean;
  /** Wins before the player has discarded anything. */
  countsFirst: boolean;
  /** What a kong has brought goes to who wins on the discard after it. */
  passesKongs: boolean;
}

/** Of rooms in which nothing can be chosen. */
export const COIN_ROOMS: BloodRules = {
  most: 32,
  drawnDoubles: true,
  giverPays: false,
  exchanges: true,
  countsEnds: false,
  countsMiddles: false,
  countsFirst: false,
  passesKongs: false,
};

/** The choices as a room has them, rule by rule. */
export function bloodRules(rule: readonly number[]): BloodRules {
  if (!rule.length) return COIN_ROOMS;
  const [doublings = 0, drawn, kong, exchange, ends, middles, first, passing] = rule;
  return {
    most: doublings ? 2 ** doublings : Number.POSITIVE_INFINITY,
    drawnDoubles: drawn === 1,
    giverPays: kong === 0,
    exchanges: exchange === 1,
    countsEnds: ends === 1,
    countsMiddles: middles === 1,
    countsFirst: first === 1,
    passesKongs: passing === 1,
  };
}

const FIRST = [0, 10, 21, 32];
/** From 1 to 9. */
const numberOf = (value: number): number => value - FIRST[suitOf(value)]! + 1;
const isEnd = (value: number): boolean => [1, 9].includes(numberOf(value));
const isOpen = ({ code }: WonHand['melds'][number]): boolean => code !== Opt_Enum_MJ.OPT_AGANG;

/** What the hand is called beside its common kinds. */
export function chosenKinds({ hand, melds }: WonHand, kinds: readonly Kind[], rules: BloodRules): Kind[] {
  const all = [...hand, ...melds.flatMap(({ values }) => values)];
  const isTriplets = kinds.some(({ name }) => name === '对对胡');
  const found = [
    rules.countsEnds && isAllEnds(hand, melds) && { name: '幺九', times: 4 },
    rules.countsEnds && isTriplets && all.every((value) => numberOf(value) % 3 === 2) && { name: '将对', times: 4 },
    rules.countsMiddles && !melds.some(isOpen) && { name: '门清', times: 2 },
    rules.countsMiddles && !all.some(isEnd) && { name: '中张', times: 2 },
  ];
  return found.filter((kind) => !!kind);
}

/** Whether every set and the pair have a 1 or a 9 in them. */
function isAllEnds(hand: readonly number[], melds: WonHand['melds']): boolean {
  if (!melds.every(({ values }) => isEnd(values[0]!))) return false;
  const pairs = new Set(hand.filter(isEnd));
  return [...pairs].some((pair) => {
    const rest = [...hand];
    for (const _ of 'ab') {
      const at = rest.indexOf(pair);
      if (at < 0) return false;
      rest.splice(at, 1);
    }
    return [1, 2, 3].every((suit) => partsInEnds(rest.filter((value) => suitOf(value) === suit).map(numberOf)));
  });
}

/** Only runs and triplets with a 1 or a 9: what a run doesn't need of them must be three. */
function partsInEnds(numbers: readonly number[]): boolean {
  const count = (number: number) => numbers.filter((other) => other === number).length;
  const fits = (end: number, next: number, last: number) =>
    count(next) === count(last) && [0, 3].includes(count(end) - count(next));
  return ![4, 5, 6].some(count) && fits(1, 2, 3) && fits(9, 8, 7);
}
