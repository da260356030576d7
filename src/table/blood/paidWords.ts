import type { FlowLine } from '../flow/flow.ts';
import { seatWord } from '../screens/seatWord.ts';

/** All others together. */
const OTHERS = 3;

/** A payment as it stands beside somebody's tiles: what for, how much, and from or to whom. */
export function paidWords({ detail, score, from }: FlowLine): string {
  const who = from.length === OTHERS ? '三家' : from.map(seatWord).join('、');
  return `${detail.replace(/^被/, '')}${score > 0 ? `+${score}←` : `${score}→`}${who}`;
}
