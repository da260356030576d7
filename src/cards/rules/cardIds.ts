/**
 * Unique id of a card. The server only sends values (four for each face, 61 and 62 for the jokers), which equal cards
 * share. The type keeps ids and values apart.
 */
export type CardId = number & { readonly isCard: true };

/** Maximum number of cards with the same face and suit in a game. */
const MAX_EQUAL = 4;

/** Faces of the cards above the king. Faces below are as printed. */
export const [ACE, TWO, SMALL_JOKER, BIG_JOKER] = [14, 15, 16, 17];
/** The lowest value in play, and those of the jokers, which are the highest. */
export const [FIRST_VALUE, SMALL_JOKER_VALUE, BIG_JOKER_VALUE] = [9, 61, 62];
const SUIT_COUNT = 4;

export const cardValue = (id: CardId): number => Math.ceil(id / MAX_EQUAL);
/** Stands for a card that is face down. */
export const COVERED = 0 as CardId;
/** The id of the first card with a value. */
export const firstIdOf = (value: number) => (MAX_EQUAL * (value - 1) + 1) as CardId;

export const faceOf = (id: CardId): number => faceOfValue(cardValue(id));
export function faceOfValue(value: number): number {
  if (value >= BIG_JOKER_VALUE) return BIG_JOKER;
  return value >= SMALL_JOKER_VALUE ? SMALL_JOKER : Math.ceil(value / SUIT_COUNT);
}

/** In runs, the ace can count as 1 and the two as 2. Returns the face that such a card has everywhere else. */
export function highFace(face: number): number {
  if (face === 1) return ACE;
  return face === 2 ? TWO : face;
}

export const SUITS = ['diamond', 'club', 'heart', 'spade'] as const;
type Suit = (typeof SUITS)[number];
export const suitOf = (id: CardId): Suit => SUITS[(cardValue(id) - 1) % SUIT_COUNT]!;

/** Returns the server's value for a card. Jokers have no suits, so `suit` is ignored for them. */
export function valueOfCard(face: number, suit: Suit): number {
  if (face === SMALL_JOKER) return SMALL_JOKER_VALUE;
  if (face === BIG_JOKER) return BIG_JOKER_VALUE;
  return SUIT_COUNT * (face - 1) + 1 + SUITS.indexOf(suit);
}
/** Returns the server's value for the heart with this face. */
export const heartOf = (face: number): number => valueOfCard(face, 'heart');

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
