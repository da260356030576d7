import { bloodMessages } from '../blood/messages.ts';
import { type Board, handOf } from '../board/Board.ts';
import type { Steps } from '../client/steps.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { ReplayData, ReplayOper, ReplayPai } from './replayFile.ts';

/** A message in the form that the table's steps take. */
interface ReplayedMessage {
  id: number;
  message: any;
}

const { OPT_CHU_PAI } = Opt_Enum_MJ;

/** The scores at the end of the hand. All earlier ones belong to single moves. */
export const lastScores = ({ operList }: ReplayData): ReplayOper | undefined =>
  operList.findLast(({ scores }) => scores);

/**
 * Turns a recorded hand back into the table's messages, so that the usual steps can replay it. Moves are only included
 * if their step changes the board.
 */
export function replayMessages(data: ReplayData, steps: Steps): ReplayedMessage[] {
  const { operList, zhuangSite, touzArr } = data;
  const dealEnd = operList.findIndex(({ operCode }) => operCode !== common.OPT_FA_PAI);
  const dealt = operList.slice(0, dealEnd < 0 ? operList.length : dealEnd);
  const paiArr = dealt.flatMap(({ pSite, paiArr = [] }) => paiArr.map((tile) => ({ ...tile, paiOwner: pSite })));
  const deal = { id: common.OPT_FA_PAI, message: { zhuangSite, touzArr, paiArr } };
  const finalScores = lastScores(data);
  const playedMoves = operList.slice(dealt.length).filter((oper) => oper !== finalScores);
  return [deal, ...beforePlay(data), ...playedMoves.flatMap((oper) => toMessage(oper, steps) ?? [])];
}

/** How far each player had raised the stake. Empty if nobody had, because recordings of all games have this field. */
export function raisesIn({ jiaPiaoArr = [] }: ReplayData): number[] {
  return jiaPiaoArr.some((raise) => raise > 0) ? jiaPiaoArr.map((raise) => Math.max(0, raise)) : [];
}

/**
 * Messages about what happened before play: tiles exchanged between players who didn't keep theirs, and suits given up.
 */
function beforePlay(data: ReplayData): ReplayedMessage[] {
  const { given = [], suits = [], huanszTouzi: saiZi = 0, playerNum } = data;
  const siteArr = [...given.keys()].filter((site) => given[site]!.chuPai1 > 0);
  const givenTiles = given.map(({ chuPai1, chuPai2, chuPai3 }) => [chuPai1, chuPai2, chuPai3]);
  const dqArr = suits.map((dqValue) => ({ dqFlag: 1, dqValue, lastPai: 0 }));
  return [
    ...(siteArr.length > 1 ? [{ id: bloodMessages.HUAN_SAN_Z_ANI, message: { siteArr, saiZi, out: givenTiles } }] : []),
    ...(suits.length ? [{ id: bloodMessages.GIVEN_UP_SUITS, message: { dqProcess: 3, playerNum, dqArr } }] : []),
  ];
}

const withOwner = (tile: ReplayPai) => ({ ...tile, paiOwner: tile.paifrom });

/** How many tiles leave the wall when one is turned up: with dice, also the stacks that they skip. */
export function countFlippedTiles({ id }: ReplayedMessage, { other_saizi: dice = [] }: ReplayData): number {
  return id === common.OPT_FAN_LAIZI ? Math.max(1, 2 * dice.reduce((sum, points) => sum + points, 0)) : 0;
}

/** The number of tiles in front of all players. */
export const countTiles = ({ seats }: Board): number =>
  seats
    .map((seat) => [handOf(seat), seat.discards, ...Object.values(seat.rows), ...seat.melds.map(({ tiles }) => tiles)])
    .flat(2).length;

function toMessage(
  { operCode: id, pSite, paiArr = [], operlist, scores }: ReplayOper,
  steps: Steps,
): ReplayedMessage | null {
  if (operlist) return { id, message: { pSite, operlist } };
  if (scores) return { id, message: { scores } };
  if (id === common.OPT_MO_PAI || id === common.OPT_HAIDI_LAO) {
    return {
      id: common.OPT_MO_PAI,
      message: { pSite, paiNum: paiArr.length, paiArr: paiArr.map(withOwner), showAni: 0 },
    };
  }
  if (id === common.OPT_FAN_LAIZI) {
    const [flippedTile, wildTile = flippedTile] = paiArr;
    return { id, message: { laizp: flippedTile?.paiVal ?? 0, laiz: wildTile?.paiVal ?? 0, paiArr } };
  }
  const isMove = id >= OPT_CHU_PAI && paiArr.length > 0 && !!steps[id]?.change;
  return isMove ? { id, message: { pSite, paiNum: paiArr.length, paiArr: paiArr.map(withOwner), flgReconn: 0 } } : null;
}
