import type { Hand } from './Hand.ts';
import type { OutgoingMessage } from './MahjongGame.ts';

/** All hands with their last tiles, for tables that show them before the end. */
function handsOf({ board }: Hand) {
  return board.seats.map((seat, pSite) => ({
    pSite,
    paiArr: seat.hand.map(({ value }) => ({ paiVal: value })),
    lpaiVal: seat.drawn[0]?.value,
  }));
}

/** Reports the patterns and the multiplier of each hand. */
export const resultTextsMessage = ({ banker }: Hand, texts: readonly string[]): OutgoingMessage => [
  302,
  { zhuangSite: banker, scoreArr: texts.map((strContent, pSite) => ({ pSite, strContent })) },
];

/** The same as `resultTextsMessage`, for tables that report it together with the hands. */
export const resultRecordMessage = (hand: Hand, texts: readonly string[]): OutgoingMessage => [
  398,
  { ...resultTextsMessage(hand, texts)[1], playArr: texts.map((huName, site) => ({ site, huName })) },
];

/** Reports all hands, and the first pattern of those that have won. */
export const winsMessage = (hand: Hand, texts: readonly string[]): OutgoingMessage => [
  322,
  { players: handsOf(hand), huNames: texts.map((text) => text.split(/[ :]/)[0]) },
];
