import { PieceState, RewardState } from '../../../../core/constants/miniGames.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

/** What the server says of the picture. */
export interface JigsawData {
  conf?: {
    /** In the order in which they are uncovered: the item that it takes. */
    puzzle: { prop_id: number; prop_num: number }[];
    /** Rewards for so many pieces. */
    progress: (Prop & { max: number })[];
  };
  active?: {
    /** How many of its item the player has. */
    puzzle_state: { num: number; state: number }[];
    progress_state?: { num: number; state: number }[];
  };
}

export const isOpen = ({ active }: JigsawData, piece: number): boolean =>
  active?.puzzle_state[piece]?.state === PieceState.Unlock;

/** The first piece that is still covered; -1 for none. */
export function nextPiece({ active }: JigsawData): number {
  return active?.puzzle_state.findIndex(({ state }) => state !== PieceState.Unlock) ?? -1;
}

function canUncover(data: JigsawData): boolean {
  const at = nextPiece(data);
  return at >= 0 && data.active!.puzzle_state[at]!.num >= data.conf!.puzzle[at]!.prop_num;
}

/** For which its red dot stands. */
export function openCount(data: JigsawData): number {
  const rewards = data.active?.progress_state?.filter(({ state }) => state === RewardState.Available) ?? [];
  return Number(canUncover(data)) + rewards.length;
}
