import type { Hand } from './Hand.ts';
import type { Told } from './MahjongGame.ts';

/** Every hand with its last tile, for tables that lay them down before the end. */
function handsOf({ board }: Hand) {
  return board.seats.map((seat, pSite) => ({
    pSite,
    paiArr: seat.hand.map(({ value }) => ({ paiVal: value })),
    lpaiVal: seat.drawn[0]?.value,
  }));
}

/** What the hands that have won are called, for those who are shown them. */
export const winsOf = (hand: Hand, texts: readonly string[]): Told => [
  322,
  { players: handsOf(hand), huNames: texts.map((text) => text.split(/[ :]/)[0]) },
];
