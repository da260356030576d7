import { shuffleArray } from '../../../core/tools/random.ts';
import { defineHandlers } from '../../../table/protocol/TableMessages.ts';
import { hasPlan } from '../rules/draw.ts';
import {
  type Game,
  newTile,
  openTopOf,
  type Plan,
  type Tile,
  tileCountOf,
  tilesOf,
  UNDECIDED_VALUE,
} from '../rules/Game.ts';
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
    run: { cleared: 0, turnsWithoutPair: null },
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

/** Returns the game that a message describes. */
export function gameFromMessage(isEndless: boolean, message: BoardMessage): Game {
  const { paiArr: cells, leftpai_Arr: remainingValues = [], supply: supplyValue = 0, isNew = false } = message;
  const game = emptyGame(isEndless);
  if (isNew) game.columns = game.columns.map((column) => column.map(() => newTile(game, UNDECIDED_VALUE)));

  for (const cell of cells) {
    const isEmpty = !cell.paival;
    if (isEmpty) continue;

    const isUp = cell.back === 1 && !isNew;
    const tile = setTile(game, cell, isUp)!;
    tile.isLooked = cell.pere === 1 && !isUp;
  }

  if (supplyValue > 0) game.supply = newTile(game, supplyValue, true);
  game.reserve = [...remainingValues];

  if (game.endless) game.endless.turns = message.turn_count ?? 0;

  // Where tiles have no values yet, the player's own client chooses them from the pile. This only happens if the game has
  // a plan, so set an empty one if the room has none. In the endless game, such tiles are also added later.
  const hasUndecidedTiles = tilesOf(game).some(({ value }) => value === UNDECIDED_VALUE);
  if (game.endless || hasUndecidedTiles) {
    game.plan = hasPlan(message.plan) ? message.plan : {};
    game.pile = shuffleArray([...remainingValues]);
  }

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

const readValue = (paival: number): number => (paival === UNKNOWN_VALUE ? UNDECIDED_VALUE : paival);

/** Sets the value of the tile in a cell, or adds a tile if the cell is empty. Returns null outside the board. */
function setTile(game: Game, { pai_x, pai_y: row, paival }: PlacedTile, isUp: boolean): Tile | null {
  const column = game.columns[pai_x];
  const isOutside = column?.[row] === undefined;
  if (!column || isOutside) return null;

  const value = readValue(paival);
  const tile = column[row] ?? newTile(game, value);

  tile.value = value;
  tile.isUp = isUp;
  tile.isLooked = false;
  column[row] = tile;

  return tile;
}

// ---- what players report about their boards

interface Report {
  pai_arr: readonly PlacedTile[];
}

function removeTiles(game: Game, { pai_arr: removedTiles }: Report): void {
  for (const { pai_x: columnIndex, pai_y: row } of removedTiles) {
    const column = game.columns[columnIndex];
    if (column?.[row]) column[row] = null;
    else if (columnIndex === SUPPLY_POSITION) game.supply = null;
  }
  turnUpKnownTops(game);
}

/**
 * Turns up the top tile of each column if its value is known. Players report the tiles that they turn up only in the
 * endless game, so in other games it has to be done here.
 */
function turnUpKnownTops({ columns }: Game): void {
  for (const column of columns) {
    const top = column.find((tile) => tile);
    const isKnown = !!top && top.value !== UNDECIDED_VALUE;
    if (isKnown) top.isUp = true;
  }
}

/** Adds tiles to the copy of a board. Each of them was turned up, came from the reserve, or was the supply tile. */
function addTiles(game: Game, { pai_arr: addedTiles }: Report): void {
  for (const cell of addedTiles) {
    const column = game.columns[cell.pai_x];
    if (!column) continue;

    // Empty columns are refilled from the reserve. Any other new tile was the supply tile.
    const comesFromReserve = tileCountOf(column) === 0;
    const wasSupplyTile = !comesFromReserve && !column[cell.pai_y];
    if (comesFromReserve) game.reserve.shift();
    if (wasSupplyTile) game.supply = null;

    setTile(game, cell, true);
  }
}

/** Updates the reported cells in the copy of a board. A tile without `back` is face up if its value is known. */
function updateCells(game: Game, { pai_arr }: { pai_arr: readonly (PlacedTile & { back?: number })[] }): void {
  for (const cell of pai_arr) {
    const isKnown = cell.paival !== UNKNOWN_VALUE;
    const isUp = cell.back === undefined ? isKnown : cell.back === 1;
    setTile(game, cell, isUp);
  }
}

/** Changes the tiles that were exchanged or looked at. The other skills change no tiles. */
function applySkill(game: Game, { type: skill, pai_arr: affectedTiles }: Report & { type: number }): void {
  for (const { pai_x: column, pai_y: row, paival } of affectedTiles) {
    const tile = game.columns[column]?.[row];
    if (!tile) continue;
    if (skill === SKILL.exchange) tile.value = readValue(paival);
    if (skill === SKILL.look && !tile.isUp) tile.isLooked = true;
  }
}

interface ShuffleReport {
  pai_arr: readonly (PlacedTile & { pre: number })[];
  left_pai_arr: readonly number[];
}

/** Applies a shuffle to the copy of a board. */
function applyShuffle(game: Game, { pai_arr: shuffledTiles, left_pai_arr: remainingValues }: ShuffleReport): void {
  for (const { pai_x: column, pai_y: row, paival, pre: isLooked } of shuffledTiles) {
    const tile = game.columns[column]?.[row];
    if (!tile) continue;
    tile.value = readValue(paival);
    tile.isLooked = isLooked === 1;
  }

  game.reserve = [...remainingValues];
  if (!game.supply) return;

  // The remaining values start with that of the supply tile.
  const supplyValue = game.reserve.shift();
  if (supplyValue !== undefined) game.supply.value = supplyValue;
}

/** How each report changes a board, by the report's number. Every copy of a player's board is updated with these. */
export const reportHandlers: { readonly [id: number]: ((game: Game, report: any) => void) | undefined } =
  defineHandlers(requests, {
    SUPPLY_TILE: (game, { satate: boardState, paival: value }) => {
      const isNewSupplyTile = boardState === BOARD_STATE.supply && value > 0;
      if (!isNewSupplyTile) return;
      game.reserve.shift();
      game.supply = newTile(game, value, true);
    },
    SKILL: applySkill,
    NEW_TILES: updateCells,
    FALLEN_TILES: updateCells,
    SHUFFLED_TILES: applyShuffle,
    TILES_REMOVED: removeTiles,
    TILES_PLACED: addTiles,
  });

/** Returns the tile that a player reports as removed, or null if it can't be taken. */
function takeableTileAt(game: Game, { pai_x: columnIndex, pai_y: row }: PlacedTile): Tile | null {
  if (columnIndex === SUPPLY_POSITION) return game.supply;
  const column = game.columns[columnIndex];
  const tile = column?.[row];
  const canBeTaken = !!tile && tile === openTopOf(column!);
  return canBeTaken ? tile : null;
}

/** Returns the two tiles that a player reports as a removed pair, or null if they can't be removed as a pair. */
export function pairOf(game: Game, { pai_arr: removedTiles }: Report): [Tile, Tile] | null {
  const [first, second] = removedTiles.slice(0, 2).map((placedTile) => takeableTileAt(game, placedTile));
  if (!first || !second || first === second) return null;
  return isPair(first.value, second.value) ? [first, second] : null;
}
