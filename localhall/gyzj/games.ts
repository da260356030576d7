import { hasDeclared } from '../../src/table/board/Board.ts';
import { messages } from '../../src/variants/gyzj/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import { SUITED } from '../hunancs/games.ts';
import { shuffled } from '../mahjong/MahjongDesk.ts';
import type { MahjongGame, Told } from '../mahjong/MahjongGame.ts';
import { rowOf } from '../rowOf.ts';
import { GuiyangDesk } from './GuiyangDesk.ts';
import { GuiyangHand } from './GuiyangHand.ts';

/** In some rooms the one of dots is wild. */
const WILD = 32;
const HAS_WILD = 6;

const wildOf = (wild: readonly number[]): Told[] =>
  wild.length ? [[311, { LaiZiInfo: wild.map((PaiVal) => ({ PaiVal, flag: 1 })) }]] : [];

const guiyang: MahjongGame = {
  rules: { chow: false, winOnDiscard: true, rest: 1 },
  messages,
  hand: GuiyangHand,
  tiles: () => shuffled(SUITED),
  // He declares with the 1条, which the player opposite claims, and both 7筒 are chickens.
  firstHands: [['1133557799万 77筒 4筒 1条 ? 4筒', '', '11条 555条 77条 234万 6万 2筒 9条 2条', '', '6筒']],
  begun: ({ board }) => wildOf(board.wild),
  restored: (hand): Told[] => {
    const { board, raises, shown } = hand as GuiyangHand;
    const playerData = board.seats.map((seat, site) => {
      const { charged, claimed, blackCharged, blackClaimed } = shown[site]!;
      const jiVal = [charged, blackCharged, claimed, blackClaimed];
      return { piao: raises[site], baoting: hasDeclared(seat) ? 2 : 0, piaofinish: 1, jiVal };
    });
    return [[300, { playerData }], ...wildOf(board.wild)];
  },
};

const withWild: MahjongGame = { ...guiyang, rules: { ...guiyang.rules, wild: [WILD] }, firstHands: undefined };

const ruleOf = ({ room }: Desk) => (rowOf(room)?.roomrule ?? []) as number[];

export const games: Games = {
  4133: (desk) => new GuiyangDesk(desk, ruleOf(desk)[HAS_WILD] ? withWild : guiyang),
};
