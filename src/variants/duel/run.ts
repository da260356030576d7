/** Progress of a player's run in a divine-beast room. */
export interface Run {
  room_id: number;
  ju: number;
  ju_limit: number;
  total_score: number;
  /** The winnings of the last hand. */
  cur_score?: number;
  /** Price of the reward: type 0 is free, 1 costs an advertisement, 2 diamonds. */
  single_type: number;
  single_cost: number;
  /** After the run, the reward can be claimed `multi_n` times over for `multi_cost` diamonds. */
  multi_n: number;
  multi_cost: number;
}

export interface Price {
  hasAdvert: boolean;
  diamonds: number;
}

const DIAMOND_TYPE = 2;
const priceOf = (type = 0, count = 0): Price => ({
  hasAdvert: type === 1,
  diamonds: type === DIAMOND_TYPE ? count : 0,
});

/** Returns what the player can do after a hand, with the prices; null if not possible. */
export function runOptions(run: Run, room: { ticketsType: number[]; ticketsCounts: number[] }, isOpen: boolean) {
  const { ju, total_score, multi_n, multi_cost } = run;
  const canContinue = isOpen && ju < run.ju_limit;
  const hasWon = total_score > 0;
  return {
    again: canContinue ? priceOf(room.ticketsType[ju], room.ticketsCounts[ju]) : null,
    take: hasWon ? priceOf(run.single_type, run.single_cost) : null,
    takeMore: hasWon && !canContinue && multi_n > 1 ? priceOf(DIAMOND_TYPE, multi_cost) : null,
    leave: !hasWon && !canContinue,
    /** Leaving now gives up the treasure. */
    losesAll: hasWon && !isOpen,
  };
}
