// The server numbers its cards from 1. Four consecutive numbers show the same tile, for which the table has a single
// number (its face).
const [COPIES, RANKS] = [4, 9];
/**
 * For each suit, the face (the table's number) of its lowest tile. The suits are in the order in which the server
 * numbers its cards.
 */
const SUIT_STARTS = [10, 32, 21];
const SUITED_KINDS = SUIT_STARTS.length * RANKS;
/**
 * The faces of the tiles after the three suits. The red dragon (5) is listed three times, because there are twelve of
 * them and not four.
 */
const HONOUR_FACES = [5, 5, 1, 3, 2, 4, 6, 7, 5];

/**
 * Converts the server's number of a card to the table's number of the tile (its face). Returns 0 for a face-down card.
 */
export function faceOf(card: number): number {
  if (!card) return 0;

  const kind = Math.floor((card - 1) / COPIES);
  if (kind >= SUITED_KINDS) return HONOUR_FACES[kind - SUITED_KINDS]!;

  const suit = Math.floor(kind / RANKS);
  const stepsFromLowest = kind % RANKS;
  return SUIT_STARTS[suit]! + stepsFromLowest;
}

/** Converts the table's number of a tile (`face`) to one of the server's card numbers that show it. */
export function cardOf(face: number, copy = 0): number {
  if (!face) return 0;
  return kindOf(face) * COPIES + 1 + copy;
}

/** Returns the position of a tile among all different tiles, in the order in which the server numbers its cards. */
function kindOf(face: number): number {
  const suit = SUIT_STARTS.findIndex((lowest) => face >= lowest && face < lowest + RANKS);
  const isHonour = suit < 0;
  if (isHonour) return SUITED_KINDS + HONOUR_FACES.indexOf(face);

  const stepsFromLowest = face - SUIT_STARTS[suit]!;
  return suit * RANKS + stepsFromLowest;
}

/** Returns the cards in a message, which contains either a list of cards or a single card. */
export const cardsOf = ({ cards = [], card = 0 }: { cards?: readonly number[]; card?: number }): readonly number[] =>
  cards.length ? cards : [card];

/**
 * Converts the number of a suit from the server to the table, or back. The server has bamboo, dots, characters; the
 * table has the last two swapped.
 */
export const convertSuit = (suit: number): number => [0, 1, 3, 2][suit] ?? 0;
