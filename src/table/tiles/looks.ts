import { COPIED_FLAG, type Tile } from '../board/Board.ts';
import type { HandState } from '../board/HandState.ts';

interface Mark {
  /**
   * Horizontal position on the face, which is the y axis of the tile. Marks that say what the tile is are on the left,
   * advice is on the right.
   */
  y: number;
  /** Name of the mark's picture. A mark with a `letter` is drawn as a colored seal instead. */
  file?: string;
  letter?: string;
  color?: string;
  /** Color that tints a tile with this mark. */
  tint?: string;
}

const [KIND_Y, ADVICE_Y] = [-0.072, 0.085];
const GOLD = '#FFF0B8';

/** The marks that a tile can have. Games add their own here. */
const MARK_TABLE = {
  lai: { file: 'lai', y: KIND_Y, tint: GOLD },
  hun: { file: 'hun', y: KIND_Y, tint: GOLD },
  pi: { file: 'pi', y: KIND_Y, tint: GOLD },
  ci: { file: 'ci', y: KIND_Y, tint: GOLD },
  ji: { file: 'ji', y: KIND_Y, tint: GOLD },
  bao: { file: 'bao-tile', y: KIND_Y, tint: GOLD },
  he: { file: 'he', y: KIND_Y },
  barred: { file: 'no-discard', y: KIND_Y },
  covered: { file: 'covered', y: KIND_Y },
  que: { letter: '缺', color: '#5B46A8', y: KIND_Y },
  bounty: { file: 'jin', y: KIND_Y, tint: GOLD },
  x2: { file: 'jin', letter: '×2', color: '#B8641A', y: KIND_Y, tint: GOLD },
  x4: { file: 'jin', letter: '×4', color: '#B8641A', y: KIND_Y, tint: GOLD },
  x8: { file: 'jin', letter: '×8', color: '#B8641A', y: KIND_Y, tint: GOLD },
  x16: { file: 'jin', letter: '×16', color: '#B8641A', y: KIND_Y, tint: GOLD },
  x64: { file: 'jin', letter: '×64', color: '#B8641A', y: KIND_Y, tint: GOLD },
  x5: { file: 'jin', letter: '×5', color: '#C8342A', y: KIND_Y, tint: GOLD },
  x10: { file: 'jin', letter: '×10', color: '#C8342A', y: KIND_Y, tint: GOLD },
  x20: { file: 'jin', letter: '×20', color: '#C8342A', y: KIND_Y, tint: GOLD },
  x40: { file: 'jin', letter: '×40', color: '#C8342A', y: KIND_Y, tint: GOLD },
  x80: { file: 'jin', letter: '×80', color: '#C8342A', y: KIND_Y, tint: GOLD },
  ting: { file: 'ting', y: ADVICE_Y },
  most: { letter: '多', color: '#1E8A5E', y: ADVICE_Y },
  biggest: { letter: '大', color: '#C8342A', y: ADVICE_Y },
  advice: { letter: '荐', color: '#2A6FC0', y: ADVICE_Y },
} satisfies Record<string, Mark>;
export type MarkName = keyof typeof MARK_TABLE;
export const MARKS: Readonly<Record<MarkName, Mark>> = MARK_TABLE;

/** How a tile looks, apart from its usual face. */
export interface Look {
  tint: string;
  /** Whether the tile is transparent. */
  isClear?: boolean;
  /** The value whose face is shown, if it isn't the tile's own. */
  face?: number;
  mark: MarkName | null;
  /** A second mark that recommends a discard, below the first one. */
  secondMark?: MarkName | null;
  /** A mark that stays visible next to the first one, for example because it shows what the tile is worth. */
  worthMark?: MarkName | null;
}

/** Flags of a wild tile, and of the tile that was turned up to determine the wild one. */
const [WILD_FLAG, INDICATOR_FLAG] = [1, 2];

const PLAIN_TINT = '#ffffff';
const BARRED_TINT = '#A9A3B5';
const HIGHLIGHT_TINT = '#FFE79A';

export function isWild({ value, flag }: Tile, wildValues: readonly number[]): boolean {
  return flag === WILD_FLAG || flag === INDICATOR_FLAG || wildValues.includes(value);
}

/**
 * Returns the mark that recommends a tile for discarding, or null if there is none or if the tile can't be discarded.
 */
export function adviceOf(tile: Tile, hand: HandState): MarkName | null {
  const { value } = tile;
  const canBeChosen = !hand.allowed || hand.allowed.includes(value);
  if (!canBeChosen) return null;
  if (hand.biggest.includes(value)) return 'biggest';
  if (hand.most.includes(value)) return 'most';
  if (hand.recommended.includes(tile) && !hand.selecting) return 'advice';
  return hand.ready.includes(value) ? 'ting' : null;
}

/**
 * Returns a second mark for a recommended discard, or null. A discard that allows the biggest win can also leave the
 * most tiles to wait for.
 */
export const secondAdviceOf = (mark: MarkName | null, { value }: Tile, { most }: HandState): MarkName | null =>
  mark === 'biggest' && most.includes(value) ? 'most' : null;

/**
 * Returns how a tile with this mark looks. `isLit` highlights the tile, for example because it equals the one that the
 * player touches.
 */
export function lookOf(
  { value, flag }: Tile,
  mark: MarkName | null,
  { isBarred, isLit, worthMark = null }: { isBarred: boolean; isLit: boolean; worthMark?: MarkName | null },
): Look {
  const isHidden = value === 0;
  if (isHidden) return { tint: PLAIN_TINT, mark: null };
  if (flag === COPIED_FLAG) return { tint: PLAIN_TINT, mark: null, isClear: true };
  if (isBarred) return { tint: BARRED_TINT, mark, worthMark };
  if (isLit) return { tint: HIGHLIGHT_TINT, mark, worthMark };
  const coloringMark = worthMark ?? mark;
  return { tint: (coloringMark && MARKS[coloringMark].tint) || PLAIN_TINT, mark, worthMark };
}
