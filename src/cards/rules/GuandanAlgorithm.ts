import { HandAnalyser } from './HandAnalyser.ts';
import { createRow, PLAYING_CARDS } from './HandRules.ts';
import { pokerHandType as t } from './patterns.ts';

/**
 * The patterns of Guandan. Sets are compared by rank, with the level above the ace. Runs are compared by printed face
 * and can start with a low ace.
 */
export const GuandanAlgorithm = new HandAnalyser({
  rows: {
    1: [createRow(t._1_0, 1, 1, 17, 0)],
    2: [createRow(t._2_0, 2, 1, 17, 1)],
    3: [createRow(t._3_0, 3, 1, 15, 2)],
    5: [createRow(t._1n0, 1, 5, 10, 4), createRow(t._3_2, 3, 1, 15, 3, ['pairs', 1])],
    6: [createRow(t._2n0, 2, 3, 12, 5), createRow(t._3n0, 3, 2, 13, 5)],
  },
  most: 27,
  lowest: [2, 1],
  alone: ['y'],
  rockets: [t._4_w],
  kept: [t._4_w],
  ...PLAYING_CARDS,
});
