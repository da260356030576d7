import type { FlowLine } from '../flow/flow.ts';
import { seatPositionText } from '../screens/seatPositionText.ts';

/** How many other players there are. */
const OTHERS = 3;

/** Returns the text for a payment next to a player's tiles: what it was for, how much, and from or to whom. */
export function paidWords({ detail, score, from }: FlowLine): string {
  const who = from.length === OTHERS ? '三家' : from.map(seatPositionText).join('、');
  return `${detail.replace(/^被/, '')}${score > 0 ? `+${score}←` : `${score}→`}${who}`;
}
