/** How cards reduce the cost of a lost hand, as stored in `noless` of a room's row. */
export type Insurance = readonly [card: number, unused: number, covered: number, percent: number];

export const NO_INSURANCE: Insurance = [0, 0, 0, 0];

/** Returns how many cards are needed to cover a loss, or 0 if the cards cover nothing. */
export const cardsToCover = (loss: number, [, , covered]: Insurance): number =>
  covered > 0 ? Math.ceil(Math.abs(loss) / covered) : 0;

/** Returns how much of the loss this many cards save. */
export const savedLoss = (cards: number, loss: number, [, , covered, percent]: Insurance): number =>
  Math.ceil((Math.min(Math.abs(loss), cards * covered) * percent) / 100);
