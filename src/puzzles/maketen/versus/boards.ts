import { shuffleArray } from '../../../core/tools/random.ts';
import { hasPlan } from '../rules/draw.ts';
import { type Game, heightOf, newTile, OPEN_VALUE, type Plan, type Tile, topOf } from '../rules/Game.ts';
import { isPair } from '../rules/tiles.ts';
import { BESIDE, SKILL, STATE, UNKNOWN } from './messages.ts';

/** Boards as messages tell them: what the server keeps of each player, and what the players see of each other. */

export const COLUMNS = 17;
export const ROWS = 6;

interface Placed {
  pai_x: number;
  pai_y: number;
  paival: number;
}
interface CellRecord extends Placed {
  back: number;
  pere: number;
}

function emptyGame(isEndless: boolean): Game {
  return {
    columns: Array.from({ length: COLUMNS }, () => Array.from({ length: ROWS }, () => null)),
    supply: null,
    reserve: [],
    plan: null,
    pile: [],
    rest: 0,
    run: { cleared: 0, stuck: -2 },
    deadEnds: { count: 0, at: 0 },
    endless: isEndless ? { turns: 0, gone: [] } : null,
    lastId: 0,
  };
}

interface Told {
  paiArr: readonly CellRecord[];
  leftpai_Arr?: readonly number[];
  turn_count?: number;
  supply?: number;
  plan?: Plan | null;
  /** Face down and whole: what the message leaves open gets its value when it is turned up. */
  isNew?: boolean;
}

/** The game that a message describes. In the endless one the server leaves the values to the player's board. */
export function toldGame(
  isEndless: boolean,
  { paiArr, leftpai_Arr = [], turn_count = 0, supply = 0, plan, isNew = false }: Told,
): Game {
  const game = emptyGame(isEndless);
  if (isNew) game.columns = game.columns.map((column) => column.map(() => newTile(game, OPEN_VALUE)));
  for (const { back, pere, ...cell } of paiArr) {
    const isUp = back === 1 && !isNew;
    if (cell.paival) put(game, cell, isUp)!.isLooked = !isUp && pere === 1;
  }
  game.reserve = [...leftpai_Arr];
  if (game.endless) {
    game.endless.turns = turn_count;
    game.plan = hasPlan(plan) ? plan : {};
    game.pile = shuffleArray([...leftpai_Arr]);
  }
  if (supply > 0) game.supply = newTile(game, supply, true);
  return game;
}

export const cellsOf = ({ columns }: Game): CellRecord[] =>
  columns.flatMap((tiles, pai_x) =>
    tiles.map((tile, pai_y) => ({
      pai_x,
      pai_y,
      paival: tile ? tile.value || UNKNOWN : 0,
      back: Number(!!tile?.isUp),
      pere: Number(!!tile?.isLooked),
    })),
  );

/** The tile in a cell takes the value; without one there comes a new one. Null beside the board. */
function put(game: Game, { pai_x, pai_y, paival }: Placed, isUp: boolean): Tile | null {
  const column = game.columns[pai_x];
  if (!column || column[pai_y] === undefined) return null;
  const value = paival === UNKNOWN ? OPEN_VALUE : paival;
  const tile = column[pai_y] ?? newTile(game, value);
  column[pai_y] = tile;
  return Object.assign(tile, { value, isUp, isLooked: false });
}

// ---- what players report of their boards

interface Report {
  pai_arr: readonly Placed[];
}

function remove(game: Game, { pai_arr }: Report): void {
  for (const { pai_x, pai_y } of pai_arr) {
    const column = game.columns[pai_x];
    if (column?.[pai_y]) column[pai_y] = null;
    else if (pai_x === BESIDE) game.supply = null;
  }
  // Nobody tells what comes to light in a game whose values were dealt.
  for (const column of game.columns) {
    const top = column.find((tile) => tile);
    if (top?.value) top.isUp = true;
  }
}

/** A tile was turned up, came from the reserve, or was the supply tile. */
function add(game: Game, { pai_arr }: Report): void {
  for (const cell of pai_arr) {
    const column = game.columns[cell.pai_x];
    if (!column) continue;
    if (!heightOf(column)) game.reserve.shift();
    else if (!column[cell.pai_y]) game.supply = null;
    put(game, cell, true);
  }
}

const set = (game: Game, cells: readonly (Placed & { back?: number })[]) => {
  for (const cell of cells) put(game, cell, (cell.back ?? Number(cell.paival !== UNKNOWN)) === 1);
};

/** By the number of the report. Whoever keeps a board follows it with these. */
export const follow: { readonly [id: number]: ((game: Game, report: any) => void) | undefined } = {
  302: (game, { satate, paival }) => {
    if (satate !== STATE.supply || paival <= 0) return;
    game.reserve.shift();
    game.supply = newTile(game, paival, true);
  },
  303: (game, { type, pai_arr }) => {
    for (const { pai_x, pai_y, paival } of pai_arr) {
      const tile = game.columns[pai_x]?.[pai_y];
      if (tile && type === SKILL.exchange) tile.value = paival === UNKNOWN ? OPEN_VALUE : paival;
      if (tile && type === SKILL.look && !tile.isUp) tile.isLooked = true;
    }
  },
  314: (game, { pai_arr }) => set(game, pai_arr),
  315: (game, { pai_arr }) => set(game, pai_arr),
  317: (game, { pai_arr, left_pai_arr }) => {
    for (const { pai_x, pai_y, paival, pre } of pai_arr) {
      const tile = game.columns[pai_x]?.[pai_y];
      if (tile) Object.assign(tile, { value: paival === UNKNOWN ? OPEN_VALUE : paival, isLooked: pre === 1 });
    }
    game.reserve = [...left_pai_arr];
    if (game.supply) game.supply.value = game.reserve.shift() ?? game.supply.value;
  },
  330: remove,
  331: add,
};

/** The tile of a report, if it can be taken. */
function openTile(game: Game, { pai_x, pai_y }: Placed): Tile | null {
  if (pai_x === BESIDE) return game.supply;
  const column = game.columns[pai_x];
  const tile = column?.[pai_y];
  return tile && tile === topOf(column!) ? tile : null;
}

/** The two that a report removes; null where they can't go together. */
export function pairOf(game: Game, { pai_arr }: Report): [Tile, Tile] | null {
  const [one, other] = pai_arr.slice(0, 2).map((placed) => openTile(game, placed));
  return one && other && one !== other && isPair(one.value, other.value) ? [one, other] : null;
}
