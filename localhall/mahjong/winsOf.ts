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

/** What everybody's hand is called and worth. */
export const textsOf = ({ banker }: Hand, texts: readonly string[]): Told => [
  302,
  { zhuangSite: banker, scoreArr: texts.map((strContent, pSite) => ({ pSite, strContent })) },
];

/** The same at tables that tell it with the hands. */
export const recordOf = (hand: Hand, texts: readonly string[]): Told => [
  398,
  { ...textsOf(hand, texts)[1], playArr: texts.map((huName, site) => ({ site, huName })) },
];

/** What the hands that have won are called, for those who are shown them. */
export const winsOf = (hand: Hand, texts: readonly string[]): Told => [
  322,
  { players: handsOf(hand), huNames: texts.map((text) => text.split(/[ :]/)[0]) },
];
