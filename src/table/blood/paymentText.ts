import { formatSigned } from '../coins/amounts.ts';
import type { FlowLine } from '../flow/flow.ts';
import { seatPositionText } from '../screens/seatPositionText.ts';

/** Number of opponents at a table with four players. */
const OTHER_PLAYERS = 3;

/** Returns the text for a payment next to a player's tiles: what it was for, how much, and from or to whom. */
export function paymentText({ detail, score, from: otherSeats }: FlowLine): string {
  const otherPlayers = otherSeats.length === OTHER_PLAYERS ? '三家' : otherSeats.map(seatPositionText).join('、');
  const reason = detail.replace(/^被/, '');
  const arrow = score > 0 ? '←' : '→';
  return `${reason}${formatSigned(score)}${arrow}${otherPlayers}`;
}
