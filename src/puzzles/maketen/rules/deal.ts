import { shuffleArray } from '../../../core/tools/random.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { hasPlan } from './draw.ts';
import { type DeadEnds, type Game, newTile, type Plan, UNDECIDED_VALUE } from './Game.ts';
import { BAMBOO, CHARACTERS, containsPair, DOTS, HONOURS } from './tiles.ts';

interface BoardSize {
  columns: number;
  rows: number;
  /** Each value is dealt four times. */
  values: readonly number[];
}

const LARGE_BOARD: BoardSize = { columns: 17, rows: 6, values: [...HONOURS, ...BAMBOO, ...CHARACTERS, ...DOTS] };
const BOARD_SIZES: Record<number, BoardSize | undefined> = {
  [C10TTL_MODE.SIMPLENESS]: { columns: 9, rows: 4, values: [5, 6, 7, ...CHARACTERS] },
  [C10TTL_MODE.COMMON]: { columns: 15, rows: 5, values: [...HONOURS, ...BAMBOO, ...CHARACTERS] },
};

export const sizeOfMode = (mode: number): BoardSize => BOARD_SIZES[mode] ?? LARGE_BOARD;

/** Deals a full board, face down. Its first row always contains a pair. */
export function deal(
  { columns, rows, values }: BoardSize,
  plan: Plan | null = null,
  deadEnds: DeadEnds = { count: 0, at: 0 },
): Game {
  const isPlanned = hasPlan(plan);
  const shuffledValues = shuffleArray([...values, ...values, ...values, ...values]);
  const game: Game = {
    columns: [],
    supply: null,
    reserve: shuffledValues.slice(columns * rows),
    plan: isPlanned ? plan : null,
    pile: isPlanned ? shuffleArray(shuffledValues.slice(columns)) : [],
    rest: shuffledValues.length - columns,
    run: { cleared: 0, stuck: -2 },
    deadEnds,
    endless: null,
    lastId: 0,
  };

  const valueAt = (column: number, row: number): number => {
    if (!isPlanned) return shuffledValues[column * rows + row]!;
    // With a plan, only the first row is dealt now. The other tiles get their values when they are turned up.
    return row === 0 ? shuffledValues[column]! : UNDECIDED_VALUE;
  };

  for (let column = 0; column < columns; column++) {
    const tiles = Array.from({ length: rows }, (_, row) => newTile(game, valueAt(column, row)));
    game.columns.push(tiles);
  }

  // If the first row contains no pair, deal again.
  const firstRow = game.columns.map(([tile]) => tile!.value);
  return containsPair(firstRow) ? game : deal({ columns, rows, values }, plan, deadEnds);
}
