import { sentTile } from '../../src/table/board/snapshot.ts';
import { common, optional } from '../../src/table/protocol/common.ts';
import { nameToAnnounce } from '../../src/table/screens/winSigns.ts';
import type { Hand } from './Hand.ts';
import { type OutgoingMessage, outgoing } from './MahjongGame.ts';

/** All hands, in the format of `WIN_ANIMATION`. `lpaiVal` is the tile that the player has just drawn or won with. */
function handsOf({ board }: Hand) {
  return board.seats.map((seat, pSite) => ({
    pSite,
    paiArr: seat.hand.map(sentTile),
    lpaiVal: seat.drawn[0]?.value,
    lpaiflg: seat.drawn[0]?.flag,
  }));
}

/**
 * Adds to the winners' texts who has discarded the winning tile. That text follows a colon, because players with a text
 * before the colon count as winners.
 */
export const withDiscarder = ({ outcome }: Hand, texts: readonly string[]): string[] =>
  texts.map((text, seat) => text || (seat === outcome?.from ? ':点炮' : ''));

/** Reports the patterns and the multiplier of each hand, and who has discarded the winning tile. */
export function resultTextsMessage(hand: Hand, texts: readonly string[]): OutgoingMessage {
  const scoreArr = withDiscarder(hand, texts).map((strContent, pSite) => ({ pSite, strContent }));
  return outgoing(common.PIAOFEN, { zhuangSite: hand.banker, scoreArr });
}

/** Reports the same as `resultTextsMessage`, but in the message `HAND_RECORD`, which some tables use instead. */
export const resultRecordMessage = (hand: Hand, texts: readonly string[]): OutgoingMessage =>
  outgoing(optional.HAND_RECORD, {
    ...resultTextsMessage(hand, texts)[1],
    playArr: texts.map((huName, site) => ({ site, huName })),
  });

/** Reports all hands, and what is announced for those that have won. */
export const winsMessage = (hand: Hand, texts: readonly string[]): OutgoingMessage =>
  outgoing(optional.WIN_ANIMATION, {
    players: handsOf(hand),
    huNames: texts.map(nameToAnnounce),
  });
