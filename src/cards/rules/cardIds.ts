/**
 * The server names a card by a value: four to a face, 61 and 62 the jokers. Here each has an id of its own, 2v - 1, and
 * its twin from a second pack 2v.
 */
export type CardId = number;

export const [SMALL_JOKER, BIG_JOKER] = [16, 17];
/** The lowest value in play, and the highest. */
export const [FIRST_VALUE, LAST_VALUE] = [9, 62];

export const cardValue = (id: CardId): number => Math.ceil(id / 2);

/** 3 to 14 as printed, 15 the two, 16 and 17 the jokers. */
export const faceOf = (id: CardId): number => (id > 122 ? BIG_JOKER : id > 120 ? SMALL_JOKER : Math.ceil(id / 8));

export type Suit = 'diamond' | 'club' | 'heart' | 'spade';
const SUITS = ['diamond', 'club', 'heart', 'spade'] as const;
export const suitOf = (id: CardId): Suit => SUITS[Math.floor(((id - 1) % 8) / 2)]!;

/** The heart of a face, as the server names it. */
export const heartOf = (face: number): number => 4 * face - 1;

/** Ids for a list of values; where one of them is taken its twin steps in. */
export function idsOf(values: readonly number[], taken: readonly CardId[] = []): CardId[] {
  const seen = new Set(taken);
  return values.map((value) => {
    const id = seen.has(2 * value - 1) ? 2 * value : 2 * value - 1;
    seen.add(id);
    return id;
  });
}

/** What stays of a hand without cards of these values. */
export function without(hand: readonly CardId[], values: readonly number[]): CardId[] {
  const rest = [...hand];
  for (const value of values) {
    const at = rest.findIndex((id) => cardValue(id) === value);
    if (at >= 0) rest.splice(at, 1);
  }
  return rest;
}
