/**
 * How cards reduce the cost of a lost hand, as stored in `noless` of a room's row. Each card covers a part of the loss,
 * of which the player gets back a percentage.
 */
export type Insurance = readonly [card: number, unused: number, coveredPerCard: number, percent: number];

export const NO_INSURANCE: Insurance = [0, 0, 0, 0];

/** Returns how many cards are needed to cover a loss, or 0 if the cards cover nothing. */
export function cardsToCover(loss: number, insurance: Insurance): number {
  const [, , coveredPerCard] = insurance;
  return coveredPerCard > 0 ? Math.ceil(Math.abs(loss) / coveredPerCard) : 0;
}

/** Returns how much of a loss the player gets back if they use this number of cards. */
export function savedLoss(cardCount: number, loss: number, insurance: Insurance): number {
  const [, , coveredPerCard, percent] = insurance;
  const coveredLoss = Math.min(Math.abs(loss), cardCount * coveredPerCard);
  return Math.ceil((coveredLoss * percent) / 100);
}
