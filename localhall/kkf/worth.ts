import { kkf } from '../../src/variants/kkf/messages.ts';
import type { Hand, Wins } from '../mahjong/Hand.ts';
import { type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { resultTextsMessage } from '../mahjong/resultMessages.ts';
import { wonTiles } from '../mahjong/wonTiles.ts';
import type { KkfHand } from './KkfHand.ts';
import { hasTopPattern } from './kinds.ts';

/**
 * Codes for a win worth the maximum, if the previous hand was also won with the maximum: by the same player, or by
 * another one.
 */
const [AGAIN, TURNED] = [1, 2];

/** Makes the winner's client celebrate a win that is worth the maximum. */
export function greatHandMessages({ board, outcome }: Hand, wins: Wins): OutgoingMessage[] {
  const { winner, kinds } = outcome!;
  if (winner === null || !hasTopPattern(kinds)) return [];

  const { drawn, rows } = board.seats[winner]!;
  const { names } = wins.get(winner)!;
  const record = {
    siteId: winner,
    ...wonTiles(board, winner),
    lpaiVal: drawn[0]?.value,
    buhua_Arr: rows.flowers?.map(({ value }) => ({ paiVal: value })),
    huname: names[0],
    extra_data: names.join(' '),
  };

  return [outgoing(kkf.GREAT_HAND, record, winner)];
}

/** Reports the patterns and the multiplier of each hand, and how the multiplier came about. */
export function worthMessage(hand: KkfHand, wins: Wins): OutgoingMessage {
  const { fans, doublingReason, paidForAll, paidExtra, extraPaymentNames, previousHand } = hand;
  const hasTopWin = fans.map((_, seat) => {
    const { names = [] } = wins.get(seat) ?? {};
    return hasTopPattern(names.map((name) => ({ name })));
  });
  const topWinCodeOf = (seat: number) => {
    const isSecondTopWin = hasTopWin[seat] && previousHand.topWinner >= 0;
    if (!isSecondTopWin) return 0;
    return seat === previousHand.topWinner ? AGAIN : TURNED;
  };

  return outgoing(kkf.PIAOFEN, {
    ...resultTextsMessage(hand, wins)[1],
    scoreArr1: fans.map((fanshu, seat) => ({ fanshu, hu_name: hasTopWin[seat] ? '金顶' : '' })),
    scoreArr2: fans.map((_, seat) => ({
      IsFengLai: wins.has(seat) ? Math.max(doublingReason - 1, 0) : 0,
      baopai: Number(paidForAll.includes(seat)),
      fakuan: Number(paidExtra.includes(seat)),
      hu_name: extraPaymentNames[seat],
    })),
    lianjin_fanjin: fans.map((_, seat) => topWinCodeOf(seat)),
  });
}
