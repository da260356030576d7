import { toldAbout } from '../../src/table/board/snapshot.ts';
import type { common } from '../../src/table/protocol/common.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Hand } from './Hand.ts';

/** How far a hand is, as a restored table is told. */
const STAGES = { waiting: 0, played: 20, over: 60 };
export type Stage = keyof typeof STAGES;

/** What the desk knows beside the tiles. */
interface Standing {
  stage: Stage;
  /** Of the hand in its row. */
  currJu: number;
  maxJu: number;
  /** What friends have won so far, by seat. */
  points?: readonly number[];
  /** Since when each seat has had to move, in seconds. */
  thinkTime: number[];
}

/** Message 503: the whole table as the player on one seat may see it. */
export function wholeTable(
  hand: Hand,
  viewer: Seat,
  { stage, points = [], ...more }: Standing,
): Draft<(typeof common.layouts)[503]> {
  const isOver = stage === 'over';
  return {
    deskState: STAGES[stage],
    daoState: Number(isOver),
    mySite: viewer,
    zhuangSite: hand.banker,
    chupaiSite: hand.turn,
    playerData: hand.board.seats.map((tiles, seat) => ({
      ...toldAbout(tiles, seat, viewer, isOver),
      jifen: points[seat] ?? 0,
    })),
    ...hand.last,
    pai_leavenum: hand.left,
    ...more,
  };
}
