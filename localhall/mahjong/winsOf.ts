import type { Hand } from './Hand.ts';
import type { Told } from './MahjongGame.ts';

/** All hands with their last tiles, for tables that show them before the end. */
function handsOf({ board }: Hand) {
  return board.seats.map((seat, pSite) => ({
    pSite,
    paiArr: seat.hand.map(({ value }) => ({ paiVal: value })),
    lpaiVal: seat.drawn[0]?.value,
  }));
}

/** Reports the patterns and the multiplier of each hand. */
export const textsOf = ({ banker }: Hand, texts: readonly string[]): Told => [
  302,
  { zhuangSite: banker, scoreArr: texts.map((strContent, pSite) => ({ pSite, strContent })) },
];

/** The same as `textsOf`, for tables that report it together with the hands. */
export const recordOf = (hand: Hand, texts: readonly string[]): Told => [
  398,
  { ...textsOf(hand, texts)[1], playArr: texts.map((huName, site) => ({ site, huName })) },
];

/** Reports all hands, and the first pattern of those that have won. */
export const winsOf = (hand: Hand, texts: readonly string[]): Told => [
  322,
  { players: handsOf(hand), huNames: texts.map((text) => text.split(/[ :]/)[0]) },
];
