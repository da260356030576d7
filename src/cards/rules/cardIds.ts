/**
 * The server names a card by a value: four to a face, 61 and 62 the jokers. Here equal cards have ids of their own, and a
 * type that keeps them and the values apart.
 */
export type CardId = number & { readonly isCard: true };

/** So many cards may be alike. */
const TWINS = 4;

export const [SMALL_JOKER, BIG_JOKER] = [16, 17];
/** The lowest value in play, and the highest. */
export const [FIRST_VALUE, LAST_VALUE] = [9, 62];

export const cardValue = (id: CardId): number => Math.ceil(id / TWINS);
/** Stands for a card that shows its back. */
export const COVERED = 0 as CardId;
/** The first card with a value. */
export const idOf = (value: number) => (TWINS * (value - 1) + 1) as CardId;

/** 3 to 14 as printed, 15 the two, 16 and 17 the jokers. */
export const faceOf = (id: CardId): number => faceOfValue(cardValue(id));
export const faceOfValue = (value: number): number =>
  value > 61 ? BIG_JOKER : value > 60 ? SMALL_JOKER : Math.ceil(value / 4);

export type Suit = 'diamond' | 'club' | 'heart' | 'spade';
const SUITS = ['diamond', 'club', 'heart', 'spade'] as const;
export const suitOf = (id: CardId): Suit => SUITS[(cardValue(id) - 1) % 4]!;

/** The heart of a face, as the server names it. */
export const heartOf = (face: number): number => 4 * face - 1;

/** Ids for a list of values; where one of them is taken a twin steps in. */
export function idsOf(values: readonly number[], taken: readonly CardId[] = []): CardId[] {
  const seen = new Set(taken);
  return values.map((value) => {
    let id = idOf(value);
    while (seen.has(id)) id++;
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
