import { COPIED, type Tile } from '../board/Board.ts';
import type { HandState } from '../board/HandState.ts';

/** What of a tile can be seen beside its face. */
export interface Look {
  /** Multiplied with its colours. */
  tint: string;
  /** One can see through it. */
  isClear?: boolean;
  mark: 'lai' | 'ting' | 'most' | 'biggest' | 'advice' | null;
}

const PLAIN = '#ffffff';
const BARRED = '#A9A3B5';
const SAME = '#FFE79A';
const WILD = '#FFF0B8';

const isWild = ({ value, flag }: Tile, wild: readonly number[]) => flag === 1 || flag === 2 || wild.includes(value);

/** How a tile looks; only those of the own hand can be barred or recommended. */
export function lookOf(
  tile: Tile,
  hand: HandState,
  wild: readonly number[],
  { isOwn, isBarred }: { isOwn: boolean; isBarred: boolean },
): Look {
  const { value } = tile;
  if (!value) return { tint: PLAIN, mark: null };
  if (tile.flag === COPIED) return { tint: PLAIN, mark: null, isClear: true };
  const isSpecial = isWild(tile, wild);
  const tint = isBarred ? BARRED : !isOwn && value === hand.lit ? SAME : isSpecial ? WILD : PLAIN;
  if (isSpecial || !isOwn) return { tint, mark: isSpecial ? 'lai' : null };
  const marks = [
    [hand.biggest.includes(value), 'biggest'],
    [hand.most.includes(value), 'most'],
    [hand.ready.includes(value), 'ting'],
    [hand.recommended === value, 'advice'],
  ] as const;
  return { tint, mark: marks.find(([on]) => on)?.[1] ?? null };
}
