import { HandAnalyser } from './HandAnalyser.ts';
import { type Pattern, PLAYING_CARDS } from './HandRules.ts';
import { BOMB, pokerHandType as t } from './patterns.ts';

const ACE = 14;
/** How many cards of a run may be wild. */
const MAX_WILD_IN_RUN = 8;
const KICKER_SIZES = { singles: 1, pairs: 2 };

interface Runs {
  code: number;
  /** Number of equal cards in each group. */
  size: number;
  minGroups: number;
  maxGroups: number;
  /** What is played along with each group. */
  kickers?: 'singles' | 'pairs';
}

/** Lists the patterns for runs of every length. A run can't go beyond the ace. */
function runPatterns({ code, size, minGroups, maxGroups, kickers }: Runs): Pattern[] {
  const patterns: Pattern[] = [];
  for (let groups = minGroups; groups <= maxGroups; groups++) {
    const cardCount = groups * size;
    // A run without kickers needs at least one natural card.
    const maxWild = Math.min(MAX_WILD_IN_RUN, kickers ? cardCount : cardCount - 1);
    const pattern: Pattern = { code, size, groups, maxStart: ACE + 1 - groups, maxWild };
    if (kickers) pattern.kickers = { kind: kickers, count: groups };
    patterns.push(pattern);
  }

  return patterns;
}

const allPatterns: Pattern[] = [
  { code: t._1_0, size: 1, groups: 1, maxStart: 17, maxWild: 0 },
  { code: t._2_0, size: 2, groups: 1, maxStart: 15, maxWild: 1 },
  { code: t._3_0, size: 3, groups: 1, maxStart: 15, maxWild: 2 },
  { code: t._3_1, size: 3, groups: 1, maxStart: 15, maxWild: 3, kickers: { kind: 'singles', count: 1 } },
  ...runPatterns({ code: t._1n0, size: 1, minGroups: 5, maxGroups: 12 }),
  { code: t._3_2, size: 3, groups: 1, maxStart: 15, maxWild: 3, kickers: { kind: 'pairs', count: 1 } },
  ...runPatterns({ code: t._2n0, size: 2, minGroups: 3, maxGroups: 12 }),
  ...runPatterns({ code: t._3n0, size: 3, minGroups: 2, maxGroups: 11 }),
  ...runPatterns({ code: t._3n1, size: 3, minGroups: 2, maxGroups: 8, kickers: 'singles' }),
  ...runPatterns({ code: t._3n2, size: 3, minGroups: 2, maxGroups: 6, kickers: 'pairs' }),
  { code: t._4_2, size: 4, groups: 1, maxStart: 15, maxWild: 4, kickers: { kind: 'singles', count: 2 } },
  { code: t._4_4, size: 4, groups: 1, maxStart: 15, maxWild: 4, kickers: { kind: 'pairs', count: 2 } },
];

function cardCountOf({ size, groups, kickers }: Pattern): number {
  const kickerCount = kickers ? kickers.count * KICKER_SIZES[kickers.kind] : 0;
  return size * groups + kickerCount;
}

const patternsByCount: Record<number, Pattern[]> = {};
for (const pattern of allPatterns) {
  const cardCount = cardCountOf(pattern);
  patternsByCount[cardCount] ??= [];
  patternsByCount[cardCount].push(pattern);
}

const ROCKETS = [t._2_w, t._3_w, t._4_w];

/** Finds plays by the rules of Dou-Di-Zhu. */
export const pokerHandAnalyzer = new HandAnalyser({
  patterns: patternsByCount,
  maxCards: 33,
  minStart: { set: 3, run: 3 },
  unambiguousBombs: [BOMB.wild, BOMB.hard, BOMB.jokers],
  rockets: ROCKETS,
  keptBombs: ROCKETS,
  ...PLAYING_CARDS,
});
