/** Ids of items in `itemList` that several files use. */
export { COINS, DIAMONDS } from '../src/services/player/items.ts';
/** A second currency next to coins, which some rooms are played for. */
export const CRYSTALS = 16;
export const HAMMER = 7;
export const DOUBLE_CARD = 901;
/** Doubles every hand in the lower rooms for a week. Clients know this card by its id. */
export const DOUBLING_WEEK_CARD = 110;
export const MEGAPHONE = 902;
export const ROOM_CARD = 903;
export const ROUGE_CLOTH = 20202;
