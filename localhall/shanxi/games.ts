import { hasDeclared } from '../../src/table/board/Board.ts';
import { messages } from '../../src/variants/shanxi/messages.ts';
import type { Games } from '../Desk.ts';
import { DeclaringHand } from '../mahjong/DeclaringHand.ts';
import { MahjongDesk } from '../mahjong/MahjongDesk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing } from '../mahjong/MahjongGame.ts';
import { winAndDiscarderTexts, winsMessage } from '../mahjong/resultMessages.ts';

/**
 * Arranged hands for the players on the right and the left. None of their tiles form a set, and nobody is waiting for
 * their first discards.
 */
const [RIGHT, LEFT] = ['147万 258筒 369条 东南西中 西 西', '258万 147筒 369条 东南北中 北 中'];

export const kdd: MahjongGame = {
  rules: { chow: false, winOnDiscard: true, undrawnTiles: 0, countsDragon: true, kongsAfterDeclaring: true },
  messages,
  handClass: DeclaringHand,
  patternNames: { 七对: '七小对', 豪华七对: '豪华七小对' },
  // In the arranged first hand, the player declares a ready hand when discarding the 东. The next tile drawn is
  // discarded automatically, and the one after it wins. The opposite player also declares a ready hand.
  firstHands: [['123456789万 45筒 22条 东 北 6筒', RIGHT, '789条 123筒 789筒 白白 5条 发 6条 北 南', LEFT]],
  restoreMessages: ({ board }): OutgoingMessage[] => [
    outgoing(messages.Reconect_SELF, {
      have_laizi: board.wild.map((LaiziZI) => ({ LaiziZI, LaiziFlag: 1 })),
      player_data: board.seats.map((seat) => Number(hasDeclared(seat))),
    }),
  ],
  winMessages: (hand, wins): OutgoingMessage[] => [
    winsMessage(hand, wins),
    outgoing(messages.PIAOFEN, {
      playerdata: winAndDiscarderTexts(hand, wins).map((hunamedata, psite) => ({ psite, hunamedata })),
    }),
  ],
};

export const fkkdd: MahjongGame = {
  ...kdd,
  rules: { ...kdd.rules, turnsUpWild: true },
  firstHands: [['12345678万 9筒 456筒 23条 东 9筒', RIGHT, '789条 123筒 678筒 白白 5条 发 6条 北 南 西', LEFT, '8筒']],
};

export const games: Games = {
  4128: (desk) => new MahjongDesk(desk, kdd),
  4134: (desk) => new MahjongDesk(desk, fkkdd),
};
