import type { TreasureRun } from '../../core/wire/hall/beastRooms.ts';

/** What the player has to do or pay: watch an advert, spend diamonds, or nothing. */
export interface Price {
  hasAdvert: boolean;
  diamonds: number;
}

/** Values that stand for a price: watch an advert, or pay diamonds. With any other value, the choice is free. */
const [ADVERT_TYPE, DIAMOND_TYPE] = [1, 2];
const priceOf = (type = 0, count = 0): Price => ({
  hasAdvert: type === ADVERT_TYPE,
  diamonds: type === DIAMOND_TYPE ? count : 0,
});

/** Returns what the player can do after a hand. Each choice has its price, or null if it isn't possible. */
export function runOptions(
  run: TreasureRun,
  room: { ticketsType: number[]; ticketsCounts: number[] },
  isOpen: boolean,
) {
  const { ju: handNumber, total_score, multi_n, multi_cost } = run;
  const canContinue = isOpen && handNumber < run.ju_limit;
  const hasWon = total_score > 0;
  // The treasure can only be multiplied at the end of the run.
  const canMultiply = hasWon && !canContinue && multi_n > 1;

  return {
    again: canContinue ? priceOf(room.ticketsType[handNumber], room.ticketsCounts[handNumber]) : null,
    take: hasWon ? priceOf(run.single_type, run.single_cost) : null,
    takeMore: canMultiply ? priceOf(DIAMOND_TYPE, multi_cost) : null,
    leave: !hasWon && !canContinue,
    /** Whether leaving now gives up the treasure. */
    losesAll: hasWon && !isOpen,
  };
}
