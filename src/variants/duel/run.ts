/** How far a player's run in a room of the divine beasts is. */
export interface Run {
  room_id: number;
  ju: number;
  ju_limit: number;
  total_score: number;
  /** What the last hand has brought. */
  cur_score?: number;
  /** The reward: 0 is free, 1 costs an advertisement, 2 diamonds. */
  single_type: number;
  single_cost: number;
  /** After the run it can be had several times over. */
  multi_n: number;
  multi_cost: number;
}

export interface Price {
  hasAdvert: boolean;
  diamonds: number;
}

const DIAMONDS = 2;
const priceOf = (type = 0, count = 0): Price => ({ hasAdvert: type === 1, diamonds: type === DIAMONDS ? count : 0 });

/** What can be done after a hand, and what it costs; null can't. */
export function waysOn(run: Run, room: { ticketsType: number[]; ticketsCounts: number[] }, isOpen: boolean) {
  const { ju, total_score, multi_n, multi_cost } = run;
  const goesOn = isOpen && ju < run.ju_limit;
  const hasWon = total_score > 0;
  return {
    again: goesOn ? priceOf(room.ticketsType[ju], room.ticketsCounts[ju]) : null,
    take: hasWon ? priceOf(run.single_type, run.single_cost) : null,
    takeMore: hasWon && !goesOn && multi_n > 1 ? priceOf(DIAMONDS, multi_cost) : null,
    leave: !hasWon && !goesOn,
    /** Who leaves now gives the treasure up. */
    losesAll: hasWon && !isOpen,
  };
}
