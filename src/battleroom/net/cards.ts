/** The first tile of each suit, in the order of the cards, and the tiles that follow the suits. */
const SUIT_STARTS = [10, 32, 21];
const HONOUR_FACES = [5, 5, 1, 3, 2, 4, 6, 7, 5];

/** The tile that a card shows; 0 if it is face down. */
export function faceOf(card: number): number {
  if (!card) return 0;
  const kind = Math.floor((card - 1) / 4);
  return kind < 27 ? SUIT_STARTS[Math.floor(kind / 9)]! + (kind % 9) : HONOUR_FACES[kind - 27]!;
}

/** One of the four cards that show a tile. */
export function cardOf(face: number, copy = 0): number {
  if (!face) return 0;
  const suit = SUIT_STARTS.findIndex((first) => face >= first && face < first + 9);
  const kind = suit < 0 ? 27 + HONOUR_FACES.indexOf(face) : 9 * suit + face - SUIT_STARTS[suit]!;
  return 4 * kind + 1 + copy;
}

/** The cards in a message, which has a list of them or a single one. */
export const cardsOf = ({ cards = [], card = 0 }: { cards?: readonly number[]; card?: number }): readonly number[] =>
  cards.length ? cards : [card];

/**
 * Converts a suit between the two orders: the server has bamboo, dots, characters, and the table has the last two
 * swapped.
 */
export const convertSuit = (suit: number): number => [0, 1, 3, 2][suit] ?? 0;
