// The server numbers the cards from 1, with four equal ones in a row. The table identifies a tile by what it shows.
const [COPIES, RANKS] = [4, 9];
/** The tile with the lowest rank of each suit, in the order of the cards. */
const SUIT_STARTS = [10, 32, 21];
const SUITED_KINDS = SUIT_STARTS.length * RANKS;
/** The tiles after the three suits. The red dragon (5) occurs several times. */
const HONOUR_FACES = [5, 5, 1, 3, 2, 4, 6, 7, 5];

/** Returns the tile that a card shows; 0 if it is face down. */
export function faceOf(card: number): number {
  if (!card) return 0;
  const kind = Math.floor((card - 1) / COPIES);
  if (kind >= SUITED_KINDS) return HONOUR_FACES[kind - SUITED_KINDS]!;
  return SUIT_STARTS[Math.floor(kind / RANKS)]! + (kind % RANKS);
}

/** Returns one of the cards that show a tile. */
export function cardOf(face: number, copy = 0): number {
  if (!face) return 0;
  const suit = SUIT_STARTS.findIndex((first) => face >= first && face < first + RANKS);
  const isHonour = suit < 0;
  const kind = isHonour ? SUITED_KINDS + HONOUR_FACES.indexOf(face) : suit * RANKS + (face - SUIT_STARTS[suit]!);
  return kind * COPIES + 1 + copy;
}

/** Returns the cards in a message, which contains either a list of cards or a single card. */
export const cardsOf = ({ cards = [], card = 0 }: { cards?: readonly number[]; card?: number }): readonly number[] =>
  cards.length ? cards : [card];

/**
 * Converts a suit between the two orders: the server has bamboo, dots, characters, and the table has the last two
 * swapped.
 */
export const convertSuit = (suit: number): number => [0, 1, 3, 2][suit] ?? 0;
