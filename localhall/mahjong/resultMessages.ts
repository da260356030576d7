import { sentTile } from '../../src/table/board/snapshot.ts';
import { common, optional } from '../../src/table/protocol/common.ts';
import { nameToAnnounce } from '../../src/table/screens/winSigns.ts';
import type { Hand, NamedWin, Wins } from './Hand.ts';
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

/** Text for what a win is worth, such as 8倍. */
export const worthText = ({ times, unit = '倍' }: NamedWin): string => `${times}${unit}`;

/** Text for what a player has won with, such as "清一色 自摸:8倍". Empty for players who haven't won. */
export const winText = (win: NamedWin | undefined): string => (win ? `${win.names.join(' ')}:${worthText(win)}` : '');

/** The text for each seat. */
export const winTexts = ({ board }: Hand, wins: Wins): string[] =>
  board.seats.map((_, seat) => winText(wins.get(seat)));

/**
 * Like `winTexts`, but also says who has discarded the winning tile. That text follows a colon, because players with a
 * text before the colon count as winners.
 */
export const winAndDiscarderTexts = (hand: Hand, wins: Wins): string[] =>
  winTexts(hand, wins).map((text, seat) => text || (seat === hand.outcome?.from ? ':点炮' : ''));

/** Reports the patterns and the multiplier of each hand, and who has discarded the winning tile. */
export function resultTextsMessage(hand: Hand, wins: Wins): OutgoingMessage {
  const scoreArr = winAndDiscarderTexts(hand, wins).map((strContent, pSite) => ({ pSite, strContent }));
  return outgoing(common.PIAOFEN, { zhuangSite: hand.banker, scoreArr });
}

/** Reports the same as `resultTextsMessage`, but in the message `HAND_RECORD`, which some tables use instead. */
export const resultRecordMessage = (hand: Hand, wins: Wins): OutgoingMessage =>
  outgoing(optional.HAND_RECORD, {
    ...resultTextsMessage(hand, wins)[1],
    playArr: winTexts(hand, wins).map((huName, site) => ({ site, huName })),
  });

/** Reports all hands, and what is announced for those that have won. */
export const winsMessage = (hand: Hand, wins: Wins): OutgoingMessage =>
  outgoing(optional.WIN_ANIMATION, {
    players: handsOf(hand),
    huNames: hand.board.seats.map((_, seat) => nameToAnnounce(wins.get(seat)?.names ?? [])),
  });
