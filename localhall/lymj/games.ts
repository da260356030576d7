import { KONG_WIN_CODE, WILD_FLAG } from '../../src/variants/lymj/ciHu.ts';
import { messages } from '../../src/variants/lymj/messages.ts';
import type { Games } from '../Desk.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing, plainGame } from '../mahjong/MahjongGame.ts';
import { resultRecordMessage, winsMessage } from '../mahjong/resultMessages.ts';
import { CiHand } from './CiHand.ts';

const lymj: MahjongGame = {
  rules: { ...plainGame, turnsUpWild: true },
  messages,
  handClass: CiHand,
  // In the arranged first hand, the player discards the 西. The next player then discards the fourth 5筒, so that the
  // player can win at once with a kong.
  firstHands: [
    [
      '555筒 123456789万 7筒 西 9条',
      '147条 268筒 369万 东南北发 5筒',
      '258条 147筒 258万 东南北白',
      '369筒 258条 147万 东南北白',
      '8条',
    ],
  ],
  hasQuietStart: true,
  restoreMessages: ({ board }): OutgoingMessage[] => [
    outgoing(messages.Reconect_SELF, { laiz: board.wild[0], laiziflg: WILD_FLAG }),
  ],
  winMessages: (hand, wins): OutgoingMessage[] => [
    // A win by kong was already shown as a move, but not that it took a tile from the wall.
    hand.lastMove.operCode === KONG_WIN_CODE
      ? outgoing(messages.OPT_SHOW_LEFT, { pai_leavenum: hand.tilesLeft })
      : winsMessage(hand, wins),
    resultRecordMessage(hand, wins),
  ],
};

export const games: Games = { 4137: (desk) => new MahjongDesk(desk, lymj) };
