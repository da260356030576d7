import { shuffleArray } from '../../../core/tools/random.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { hasPlan } from './draw.ts';
import { type DeadEnds, type Game, newTile, OPEN_VALUE, type Plan } from './Game.ts';
import { BAMBOO, CHARACTERS, DOTS, HONOURS, isPair } from './tiles.ts';

export interface BoardSize {
  columns: number;
  rows: number;
  /** Each value is dealt four times. */
  values: readonly number[];
}

const LARGE: BoardSize = { columns: 17, rows: 6, values: [...HONOURS, ...BAMBOO, ...CHARACTERS, ...DOTS] };
const SIZES: Record<number, BoardSize | undefined> = {
  [C10TTL_MODE.SIMPLENESS]: { columns: 9, rows: 4, values: [5, 6, 7, ...CHARACTERS] },
  [C10TTL_MODE.COMMON]: { columns: 15, rows: 5, values: [...HONOURS, ...BAMBOO, ...CHARACTERS] },
};

export const sizeOfMode = (mode: number): BoardSize => SIZES[mode] ?? LARGE;

/** Deals a full board, face down. Its first row always contains a pair. */
export function deal(
  { columns, rows, values }: BoardSize,
  plan: Plan | null = null,
  deadEnds: DeadEnds = { count: 0, at: 0 },
): Game {
  const isPlanned = hasPlan(plan);
  const all = shuffleArray([...values, ...values, ...values, ...values]);
  const rest = all.length - columns;
  const game: Game = {
    columns: [],
    supply: null,
    reserve: all.slice(columns * rows),
    plan: isPlanned ? plan : null,
    pile: isPlanned ? shuffleArray(all.slice(columns)) : [],
    rest,
    run: { cleared: 0, stuck: -2 },
    deadEnds,
    endless: null,
    lastId: 0,
  };
  for (let column = 0; column < columns; column++) {
    const valueAt = (row: number) => (isPlanned ? (row ? OPEN_VALUE : all[column]!) : all[column * rows + row]!);
    game.columns.push(Array.from({ length: rows }, (_, row) => newTile(game, valueAt(row))));
  }
  const firstRow = game.columns.map(([tile]) => tile!.value);
  const hasFirstPair = firstRow.some((value, at) => firstRow.slice(at + 1).some((other) => isPair(value, other)));
  return hasFirstPair ? game : deal({ columns, rows, values }, plan, deadEnds);
}
