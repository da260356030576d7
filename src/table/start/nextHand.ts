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

const LOW_LEVELS = [1, 2];
const MIDDLE_LEVELS = [3, 4, 5];

/**
 * What the start buttons offer a player in a coin room: only a plain start, or also one of the ways to double the hand.
 */
export type StartOption =
  | { way: 'plain' }
  /** A checkbox decides whether the hand is doubled. */
  | { way: 'choice'; doubles: boolean }
  /** The player has a card that doubles every hand for some days. */
  | { way: 'card'; card: number }
  | ({ way: 'free' } & FreeOffer);

/** How many hands the player can still double for free. */
export interface FreeOffer {
  left: number;
  total: number;
  isEndless: boolean;
}

export interface StartConditions {
  /** Whether double cards can be used in the room. */
  isAllowed: boolean;
  /** Id of the player's card that doubles every hand for some days; 0 if there is none. */
  daysCard: number;
  freeDoublings: FreeDoublings | null;
  endlessDoublings: FreeDoublings | null;
  /** Whether the player has enough double cards to double a hand. */
  hasCards: boolean;
  isTicked: boolean;
  /** Current time, in seconds. */
  now: number;
}

/**
 * Returns the id of a card that doubles every hand for some days. The player must own the card, and it must be valid in
 * a room of this level; otherwise returns 0. The first card in `cards` is valid in rooms of low levels, the second in
 * middle ones, and all others everywhere.
 */
export function cardToOffer(level: number, cards: readonly number[], hasCard: (card: number) => boolean): number {
  const [lowRoomCard = 0, middleRoomCard = 0, ...luxuryCards] = cards;
  const luxuryCard = luxuryCards.find(hasCard);
  if (luxuryCard) return luxuryCard;
  if (LOW_LEVELS.includes(level) && hasCard(lowRoomCard)) return lowRoomCard;
  if (MIDDLE_LEVELS.includes(level) && hasCard(middleRoomCard)) return middleRoomCard;
  return MONTH_CARD_TYPE.NONE;
}

/**
 * Returns how the player can double the next hand. A card that is valid for some days comes first, then free doublings,
 * then a checkbox for using double cards. If the room doesn't allow doubling, or the player hasn't unlocked it, only a
 * plain start is left.
 */
export function chooseStartOption(conditions: StartConditions): StartOption {
  const { isAllowed, daysCard, freeDoublings, endlessDoublings, hasCards, isTicked, now } = conditions;
  const isUnlocked = !!freeDoublings && freeDoublings.ex_tm > 0;
  if (!isAllowed || !isUnlocked) return { way: 'plain' };
  if (daysCard) return { way: 'card', card: daysCard };

  if (endlessDoublings && isAvailable(endlessDoublings, now)) {
    return { way: 'free', left: endlessDoublings.tm, total: endlessDoublings.total_tm, isEndless: true };
  }
  if (isAvailable(freeDoublings, now)) {
    return { way: 'free', left: freeDoublings.tm, total: freeDoublings.total_tm, isEndless: false };
  }

  return { way: 'choice', doubles: hasCards || isTicked };
}

/** Whether free doublings are left that haven't expired. */
const isAvailable = ({ ex_tm: expiresAt, tm: left }: FreeDoublings, now: number): boolean =>
  expiresAt > now && left > 0;
