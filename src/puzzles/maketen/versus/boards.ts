import { shuffleArray } from '../../../core/tools/random.ts';
import { defineHandlers } from '../../../table/protocol/TableMessages.ts';
import { hasPlan } from '../rules/draw.ts';
import { type Game, newTile, OPEN_VALUE, openTopOf, type Plan, type Tile, tileCountOf } from '../rules/Game.ts';
import { isPair } from '../rules/tiles.ts';
import { BOARD_STATE, requests, SKILL, SUPPLY_POSITION, UNKNOWN_VALUE } from './messages.ts';

/**
 * Boards as described in messages: the server's copy of each player's board, and what the players see of each other's.
 */

export const COLUMNS = 17;
export const ROWS = 6;

interface PlacedTile {
  pai_x: number;
  pai_y: number;
  paival: number;
}
interface CellRecord extends PlacedTile {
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

interface BoardMessage {
  paiArr: readonly CellRecord[];
  leftpai_Arr?: readonly number[];
  turn_count?: number;
  supply?: number;
  plan?: Plan | null;
  /** A new board is full and face down. Tiles that the message leaves out get their values when they are turned up. */
  isNew?: boolean;
}

/**
 * Returns the game that a message describes. In the endless game the server leaves the values to the player's board.
 */
export function gameFromMessage(
  isEndless: boolean,
  { paiArr, leftpai_Arr = [], turn_count = 0, supply = 0, plan, isNew = false }: BoardMessage,
): Game {
  const game = emptyGame(isEndless);
  if (isNew) game.columns = game.columns.map((column) => column.map(() => newTile(game, OPEN_VALUE)));
  for (const { back, pere, ...cell } of paiArr) {
    const isUp = back === 1 && !isNew;
    if (cell.paival) setTile(game, cell, isUp)!.isLooked = !isUp && pere === 1;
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
      paival: tile ? tile.value || UNKNOWN_VALUE : 0,
      back: Number(!!tile?.isUp),
      pere: Number(!!tile?.isLooked),
    })),
  );

/** Sets the value of the tile in a cell, or adds a tile if the cell is empty. Returns null outside the board. */
function setTile(game: Game, { pai_x, pai_y, paival }: PlacedTile, isUp: boolean): Tile | null {
  const column = game.columns[pai_x];
  if (!column || column[pai_y] === undefined) return null;
  const value = paival === UNKNOWN_VALUE ? OPEN_VALUE : paival;
  const tile = column[pai_y] ?? newTile(game, value);
  column[pai_y] = tile;
  return Object.assign(tile, { value, isUp, isLooked: false });
}

// ---- what players report about their boards

interface Report {
  pai_arr: readonly PlacedTile[];
}

function removeTiles(game: Game, { pai_arr }: Report): void {
  for (const { pai_x, pai_y } of pai_arr) {
    const column = game.columns[pai_x];
    if (column?.[pai_y]) column[pai_y] = null;
    else if (pai_x === SUPPLY_POSITION) game.supply = null;
  }
  // In a game whose values were all dealt at the start, uncovered tiles aren't reported, so they are turned up here.
  for (const column of game.columns) {
    const top = column.find((tile) => tile);
    if (top?.value) top.isUp = true;
  }
}

/** Adds a tile that was turned up, came from the reserve, or was the supply tile. */
function addTiles(game: Game, { pai_arr }: Report): void {
  for (const cell of pai_arr) {
    const column = game.columns[cell.pai_x];
    if (!column) continue;
    if (!tileCountOf(column)) game.reserve.shift();
    else if (!column[cell.pai_y]) game.supply = null;
    setTile(game, cell, true);
  }
}

const setCells = (game: Game, cells: readonly (PlacedTile & { back?: number })[]) => {
  for (const cell of cells) setTile(game, cell, (cell.back ?? Number(cell.paival !== UNKNOWN_VALUE)) === 1);
};

/** How each report changes a board, by the report's number. Every copy of a player's board is updated with these. */
export const reportHandlers: { readonly [id: number]: ((game: Game, report: any) => void) | undefined } =
  defineHandlers(requests, {
    SUPPLY_TILE: (game, { satate, paival }) => {
      if (satate !== BOARD_STATE.supply || paival <= 0) return;
      game.reserve.shift();
      game.supply = newTile(game, paival, true);
    },
    SKILL: (game, { type, pai_arr }) => {
      for (const { pai_x, pai_y, paival } of pai_arr) {
        const tile = game.columns[pai_x]?.[pai_y];
        if (tile && type === SKILL.exchange) tile.value = paival === UNKNOWN_VALUE ? OPEN_VALUE : paival;
        if (tile && type === SKILL.look && !tile.isUp) tile.isLooked = true;
      }
    },
    NEW_TILES: (game, { pai_arr }) => setCells(game, pai_arr),
    FALLEN_TILES: (game, { pai_arr }) => setCells(game, pai_arr),
    SHUFFLED_TILES: (game, { pai_arr, left_pai_arr }) => {
      for (const { pai_x, pai_y, paival, pre } of pai_arr) {
        const tile = game.columns[pai_x]?.[pai_y];
        if (tile) Object.assign(tile, { value: paival === UNKNOWN_VALUE ? OPEN_VALUE : paival, isLooked: pre === 1 });
      }
      game.reserve = [...left_pai_arr];
      if (game.supply) game.supply.value = game.reserve.shift() ?? game.supply.value;
    },
    TILES_REMOVED: removeTiles,
    TILES_PLACED: addTiles,
  });

/** Returns the tile of a report, or null if it can't be taken. */
function openTile(game: Game, { pai_x, pai_y }: PlacedTile): Tile | null {
  if (pai_x === SUPPLY_POSITION) return game.supply;
  const column = game.columns[pai_x];
  const tile = column?.[pai_y];
  return tile && tile === openTopOf(column!) ? tile : null;
}

/** Returns the two tiles that a report removes, or null if they don't form a pair. */
export function pairOf(game: Game, { pai_arr }: Report): [Tile, Tile] | null {
  const [first, second] = pai_arr.slice(0, 2).map((placed) => openTile(game, placed));
  return first && second && first !== second && isPair(first.value, second.value) ? [first, second] : null;
}
