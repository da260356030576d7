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

/**
 * Deals a full board, face down. Its first row always contains a pair. With a plan, only the first row is dealt now. The
 * other tiles get their values from the pile when they are turned up.
 */
export function deal(size: BoardSize, plan: Plan | null = null, deadEnds: DeadEnds = { count: 0, at: 0 }): Game {
  const { columns: columnCount, rows: rowCount, values } = size;
  const shuffledValues = shuffleArray([...values, ...values, ...values, ...values]);
  const isPlanned = hasPlan(plan);
  const game: Game = {
    columns: [],
    supply: null,
    reserve: shuffledValues.slice(columnCount * rowCount),
    plan: isPlanned ? plan : null,
    pile: isPlanned ? shuffleArray(shuffledValues.slice(columnCount)) : [],
    rest: shuffledValues.length - columnCount,
    run: { cleared: 0, turnsWithoutPair: null },
    deadEnds,
    endless: null,
    lastId: 0,
  };

  for (let column = 0; column < columnCount; column++) {
    const columnValues = isPlanned
      ? [shuffledValues[column]!, ...new Array<number>(rowCount - 1).fill(UNDECIDED_VALUE)]
      : shuffledValues.slice(column * rowCount, (column + 1) * rowCount);
    game.columns.push(columnValues.map((value) => newTile(game, value)));
  }

  const firstRow = game.columns.map(([tile]) => tile!.value);
  if (!containsPair(firstRow)) return deal(size, plan, deadEnds);
  return game;
}
