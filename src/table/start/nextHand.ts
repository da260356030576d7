import type { FreeDoublings } from '../../core/wire/hall/coinRooms.ts';

/** Cards that double every hand for some days. */
const MONTH_CARD_TYPE = {
  NONE: 0,
  COMMON_CARD: 110,
  SUPER_CARD: 111,
  LUXURY_CARD_ONE: 112,
  LUXURY_CARD_THREE: 113,
  LUXURY_CARD_SEVEN: 114,
} as const;

export const MONTH_CARDS: readonly number[] = Object.values(MONTH_CARD_TYPE).slice(1);

/** How the player can start the next hand. */
export type StartOption =
  | { way: 'plain' }
  /** A checkbox decides whether the hand is doubled. */
  | { way: 'choice'; doubles: boolean }
  | { way: 'card'; card: number }
  | { way: 'free'; left: number; total: number; isEndless: boolean };

interface StartConditions {
  /** Whether double cards can be used in the room. */
  isAllowed: boolean;
  /** Id of the player's active card that is valid for several days; 0 if there is none. */
  card: number;
  free: FreeDoublings | null;
  endless: FreeDoublings | null;
  /** Whether the player has as many double cards as a hand takes. */
  hasCards: boolean;
  isTicked: boolean;
  /** Current time, in seconds. */
  now: number;
}

/**
 * Returns the card to offer, or 0. The first card is valid in low rooms, the second in middle ones, and all others
 * everywhere.
 */
export function cardToOffer(level: number, cards: readonly number[], hasCard: (card: number) => boolean): number {
  const [low, middle, ...luxury] = cards;
  const luxuryCard = luxury.find(hasCard);
  if (luxuryCard) return luxuryCard;
  const roomCard = level === 1 || level === 2 ? low : level >= 3 && level <= 5 ? middle : 0;
  return roomCard && hasCard(roomCard) ? roomCard : MONTH_CARD_TYPE.NONE;
}

export function chooseStartOption({
  isAllowed,
  card,
  free,
  endless,
  hasCards,
  isTicked,
  now,
}: StartConditions): StartOption {
  if (!isAllowed || !free || free.ex_tm <= 0) return { way: 'plain' };
  if (card) return { way: 'card', card };
  const isAvailable = (offer: FreeDoublings | null) => !!offer && offer.ex_tm > now && offer.tm > 0;
  const doublings = [endless, free].find(isAvailable);
  if (doublings)
    return { way: 'free', left: doublings.tm, total: doublings.total_tm, isEndless: doublings === endless };
  return { way: 'choice', doubles: hasCards || isTicked };
}
