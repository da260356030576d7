import { HandAnalyser } from './HandAnalyser.ts';
import { createRow, PLAYING_CARDS, type Row } from './HandRules.ts';
import { pokerHandType as t } from './patterns.ts';

const ACE = 14;
const MAX_CARDS = 33;

/** Rows for runs of every length. A run can't go beyond the ace. */
function runRows(
  oper: number,
  size: number,
  least: number,
  most: number,
  other?: 'singles' | 'pairs',
): [number, Row][] {
  return Array.from({ length: most - least + 1 }, (_, offset) => {
    const groups = least + offset;
    const count = groups * (size + { singles: 1, pairs: 2, none: 0 }[other ?? 'none']);
    const wild = Math.min(8, size * groups - (other ? 0 : 1));
    return [count, createRow(oper, size, groups, ACE + 1 - groups, wild, other && [other, groups])];
  });
}

const setRows: [number, Row][] = [
  [1, createRow(t._1_0, 1, 1, 17, 0)],
  [2, createRow(t._2_0, 2, 1, 15, 1)],
  [3, createRow(t._3_0, 3, 1, 15, 2)],
  [4, createRow(t._3_1, 3, 1, 15, 3, ['singles', 1])],
];

const rows: Record<number, Row[]> = {};
for (const [count, entry] of [
  ...setRows,
  ...runRows(t._1n0, 1, 5, 12),
  [5, createRow(t._3_2, 3, 1, 15, 3, ['pairs', 1])] as [number, Row],
  ...runRows(t._2n0, 2, 3, 12),
  ...runRows(t._3n0, 3, 2, 11),
  ...runRows(t._3n1, 3, 2, 8, 'singles'),
  ...runRows(t._3n2, 3, 2, 6, 'pairs'),
  [6, createRow(t._4_2, 4, 1, 15, 4, ['singles', 2])] as [number, Row],
  [8, createRow(t._4_4, 4, 1, 15, 4, ['pairs', 2])] as [number, Row],
]) {
  rows[count] ??= [];
  rows[count].push(entry);
}

/** The patterns of Dou-Di-Zhu. */
export const pokerHandAnalyzer = new HandAnalyser({
  rows,
  most: MAX_CARDS,
  lowest: [3, 3],
  alone: ['l', 'y', 'w'],
  rockets: [t._2_w, t._3_w, t._4_w],
  kept: [t._2_w, t._3_w, t._4_w],
  ...PLAYING_CARDS,
});
