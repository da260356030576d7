import { bombKind, PLAY_CODES, pokerHandType as t } from './patterns.ts';

const bombs = PLAY_CODES.filter((code) => bombKind(code));

/** Tasks for the last play of a hand. If this play has one of the patterns in `codes`, the stake is raised. */
export const LAST_HAND_TASKS: readonly { text: string; codes: readonly number[] }[] = [
  { text: '最后一手打出单张', codes: [t._1_0] },
  { text: '最后一手打出对子', codes: [t._2_0] },
  { text: '最后一手打出三带一或三带二', codes: [t._3_1, t._3_2] },
  { text: '最后一手打出顺子', codes: [t._1n0] },
  { text: '最后一手打出连对', codes: [t._2n0] },
  { text: '最后一手打出飞机', codes: [t._3n0, t._3n1, t._3n2] },
  { text: '最后一手打出炸弹', codes: bombs },
];
