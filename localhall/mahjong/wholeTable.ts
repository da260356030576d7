import { seatSnapshot } from '../../src/table/board/snapshot.ts';
import type { common } from '../../src/table/protocol/common.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Hand } from './Hand.ts';

/** The progress of a hand, as sent to a player who reconnects. */
const STAGES = { waiting: 0, played: 20, over: 60 };
export type Stage = keyof typeof STAGES;

/** Data of the desk, in addition to the tiles. */
interface DeskData {
  stage: Stage;
  /** The number of this hand, and the total number of hands. */
  currJu: number;
  maxJu: number;
  /** The friends' scores so far, by seat. */
  points?: readonly number[];
  /** When each seat's time to move began, in seconds. */
  thinkTime: number[];
}

/** `OPT_RECONECT`: the whole table as the player at one seat may see it. */
export function wholeTable(
  hand: Hand,
  viewer: Seat,
  { stage, points = [], ...progress }: DeskData,
): Draft<typeof common.layouts.OPT_RECONECT> {
  const isOver = stage === 'over';
  return {
    deskState: STAGES[stage],
    daoState: Number(isOver),
    mySite: viewer,
    zhuangSite: hand.banker,
    chupaiSite: hand.turn,
    playerData: hand.board.seats.map((tiles, seat) => ({
      ...seatSnapshot(tiles, seat, viewer, isOver),
      jifen: points[seat] ?? 0,
    })),
    ...hand.lastMove,
    pai_leavenum: hand.tilesLeft,
    ...progress,
  };
}
