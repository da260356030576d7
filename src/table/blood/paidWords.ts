import type { FlowLine } from '../flow/flow.ts';
import { seatPositionText } from '../screens/seatPositionText.ts';

/** How many other players there are. */
const OTHER_PLAYERS = 3;

/** Returns the text for a payment next to a player's tiles: what it was for, how much, and from or to whom. */
export function paymentText({ detail, score, from }: FlowLine): string {
  const otherPlayers = from.length === OTHER_PLAYERS ? '三家' : from.map(seatPositionText).join('、');
  return `${detail.replace(/^被/, '')}${score > 0 ? `+${score}←` : `${score}→`}${otherPlayers}`;
}
