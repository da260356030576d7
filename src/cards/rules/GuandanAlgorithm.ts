import { HandAnalyser } from './HandAnalyser.ts';
import { PLAYING_CARDS } from './HandRules.ts';
import { BOMB, pokerHandType as t } from './patterns.ts';

const PAIR = { kind: 'pairs', count: 1 } as const;

/**
 * The patterns of Guandan. Sets are compared by rank; cards of the current level (the face that is promoted for this
 * hand) rank above the ace. Runs are compared by printed face and can start with a low ace.
 */
export const GuandanAlgorithm = new HandAnalyser({
  patterns: {
    1: [{ code: t._1_0, size: 1, groups: 1, maxStart: 17, maxWild: 0 }],
    2: [{ code: t._2_0, size: 2, groups: 1, maxStart: 17, maxWild: 1 }],
    3: [{ code: t._3_0, size: 3, groups: 1, maxStart: 15, maxWild: 2 }],
    5: [
      { code: t._1n0, size: 1, groups: 5, maxStart: 10, maxWild: 4 },
      { code: t._3_2, size: 3, groups: 1, maxStart: 15, maxWild: 3, kickers: PAIR },
    ],
    6: [
      { code: t._2n0, size: 2, groups: 3, maxStart: 12, maxWild: 5 },
      { code: t._3n0, size: 3, groups: 2, maxStart: 13, maxWild: 5 },
    ],
  },
  maxCards: 27,
  minStart: { set: 2, run: 1 },
  unambiguousBombs: [BOMB.hard],
  rockets: [t._4_w],
  keptBombs: [t._4_w],
  ...PLAYING_CARDS,
});
