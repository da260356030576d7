/** What the cards of a room do for a lost hand, as its row has it in `noless`. */
export type Insurance = readonly [card: number, unused: number, covered: number, percent: number];

export const NO_INSURANCE: Insurance = [0, 0, 0, 0];

/** How many cards a loss takes; none where they cover nothing. */
export const cardsFor = (loss: number, [, , covered]: Insurance): number =>
  covered > 0 ? Math.ceil(Math.abs(loss) / covered) : 0;

/** What so many cards save. */
export const savedBy = (cards: number, loss: number, [, , covered, percent]: Insurance): number =>
  Math.ceil((Math.min(Math.abs(loss), cards * covered) * percent) / 100);
