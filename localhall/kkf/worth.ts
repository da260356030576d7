import { kkf } from '../../src/variants/kkf/messages.ts';
import type { Hand } from '../mahjong/Hand.ts';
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
export function greatHandMessages({ board, outcome }: Hand, texts: readonly string[]): OutgoingMessage[] {
  const { winner, kinds } = outcome!;
  if (winner === null || !hasTopPattern(kinds)) return [];

  const { drawn, rows } = board.seats[winner]!;
  const [extra_data] = texts[winner]!.split(':');
  const record = {
    siteId: winner,
    ...wonTiles(board, winner),
    lpaiVal: drawn[0]?.value,
    buhua_Arr: rows.flowers?.map(({ value }) => ({ paiVal: value })),
    huname: extra_data!.split(' ')[0],
    extra_data,
  };

  return [outgoing(kkf.GREAT_HAND, record, winner)];
}

/** Whether a hand is worth the maximum. `text` consists of the names of its patterns, and the multiplier. */
function isTopWin(text: string): boolean {
  const kinds = text.split(/[ :]/).map((name) => ({ name }));
  return hasTopPattern(kinds);
}

/** Reports the patterns and the multiplier of each hand, and how the multiplier came about. */
export function worthMessage(hand: KkfHand, texts: readonly string[]): OutgoingMessage {
  const { fans, doublingReason, paidForAll, paidExtra, extraPaymentNames, previousHand } = hand;
  const hasTopWin = texts.map(isTopWin);
  const topWinCodeOf = (seat: number) => {
    const isSecondTopWin = hasTopWin[seat] && previousHand.topWinner >= 0;
    if (!isSecondTopWin) return 0;
    return seat === previousHand.topWinner ? AGAIN : TURNED;
  };

  return outgoing(kkf.PIAOFEN, {
    ...resultTextsMessage(hand, texts)[1],
    scoreArr1: fans.map((fanshu, seat) => ({ fanshu, hu_name: hasTopWin[seat] ? '金顶' : '' })),
    scoreArr2: fans.map((_, seat) => ({
      IsFengLai: texts[seat] ? Math.max(doublingReason - 1, 0) : 0,
      baopai: Number(paidForAll.includes(seat)),
      fakuan: Number(paidExtra.includes(seat)),
      hu_name: extraPaymentNames[seat],
    })),
    lianjin_fanjin: fans.map((_, seat) => topWinCodeOf(seat)),
  });
}
