/**
 * Unique id of a card. The server only sends values (four for each face, 61 and 62 for the jokers), which equal cards
 * share. The type keeps ids and values apart.
 */
export type CardId = number & { readonly isCard: true };

/** Maximum number of equal cards in a game. */
const MAX_EQUAL = 4;

export const [SMALL_JOKER, BIG_JOKER] = [16, 17];
/** The lowest value in play, and the highest. */
export const [FIRST_VALUE, LAST_VALUE] = [9, 62];

export const cardValue = (id: CardId): number => Math.ceil(id / MAX_EQUAL);
/** Stands for a card that is face down. */
export const COVERED = 0 as CardId;
/** The id of the first card with a value. */
export const firstIdOf = (value: number) => (MAX_EQUAL * (value - 1) + 1) as CardId;

/** The face of a card: 3 to 14 as printed, 15 for the two, 16 and 17 for the jokers. */
export const faceOf = (id: CardId): number => faceOfValue(cardValue(id));
export const faceOfValue = (value: number): number =>
  value > 61 ? BIG_JOKER : value > 60 ? SMALL_JOKER : Math.ceil(value / 4);

type Suit = 'diamond' | 'club' | 'heart' | 'spade';
const SUITS = ['diamond', 'club', 'heart', 'spade'] as const;
export const suitOf = (id: CardId): Suit => SUITS[(cardValue(id) - 1) % 4]!;

/** Returns the server's value for the heart with this face. */
export const heartOf = (face: number): number => 4 * face - 1;

/** Returns ids for a list of values. If an id is taken, that of the next equal card is used. */
export function idsOf(values: readonly number[], taken: readonly CardId[] = []): CardId[] {
  const usedIds = new Set(taken);
  return values.map((value) => {
    let id = firstIdOf(value);
    while (usedIds.has(id)) id++;
    usedIds.add(id);
    return id;
  });
}

/** Returns a hand after removing one card for each of these values. */
export function without(hand: readonly CardId[], values: readonly number[]): CardId[] {
  const rest = [...hand];
  for (const value of values) {
    const index = rest.findIndex((id) => cardValue(id) === value);
    if (index >= 0) rest.splice(index, 1);
  }
  return rest;
}
