import { PieceState, RewardState } from '../../../../core/constants/miniGames.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

/** The state of the jigsaw on the server. */
export interface JigsawData {
  conf?: {
    /** The pieces in the order in which they are uncovered, each with the item that it costs. */
    puzzle: { prop_id: number; prop_num: number }[];
    /** The rewards of the jigsaw. The player gets each one for uncovering `max` pieces. */
    progress: (Prop & { max: number })[];
  };
  active?: {
    /** The state of each piece. `num` is how many the player has of the item that uncovering the piece costs. */
    puzzle_state: { num: number; state: number }[];
    progress_state?: { num: number; state: number }[];
  };
}

export const isUncovered = ({ active }: JigsawData, piece: number): boolean =>
  active?.puzzle_state[piece]?.state === PieceState.Unlock;

/** Returns the first piece that is still covered, or -1 if there is none. */
export function nextPiece({ active }: JigsawData): number {
  return active?.puzzle_state.findIndex(({ state }) => state !== PieceState.Unlock) ?? -1;
}

function canUncover(data: JigsawData): boolean {
  const pieceIndex = nextPiece(data);
  if (pieceIndex < 0) return false;
  const ownedCount = data.active!.puzzle_state[pieceIndex]!.num;
  const price = data.conf!.puzzle[pieceIndex]!.prop_num;
  return ownedCount >= price;
}

/** Returns the number for the red dot: the rewards that can be claimed, plus 1 if a piece can be uncovered. */
export function redDotCount(data: JigsawData): number {
  const claimableRewards = data.active?.progress_state?.filter(({ state }) => state === RewardState.Available) ?? [];
  return claimableRewards.length + (canUncover(data) ? 1 : 0);
}
