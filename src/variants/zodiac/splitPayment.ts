import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { divideLoss } from '../../table/flow/flow.ts';

export type PlayerPayment = HandScores['players'][number];

/**
 * Returns how much the other players have paid to a winner. A special card can double what the winner receives, but
 * nobody at the table pays for that.
 */
const plainGain = ({ real_score, is_double }: PlayerPayment) => (is_double ? real_score / 2 : real_score);

/** Returns what a player has won as a single amount, or what they have paid as one amount for each winner. */
export function splitPayment(player: PlayerPayment, payment: readonly PlayerPayment[]): PlayerPayment[] {
  const { user_id, real_score } = player;
  const winners = payment.filter((other) => other.real_score > 0);
  if (real_score >= 0 || winners.length < 2) return real_score ? [player] : [];
  return divideLoss(real_score, winners.map(plainGain)).map((share) => ({ user_id, real_score: share }));
}
