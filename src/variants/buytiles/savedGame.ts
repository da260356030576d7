import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { MAX_BUYS } from './actions.ts';
import { TILE_VALUES } from './wall.ts';

/** The state of a buy-tiles game, with its values at the start. All of it is saved on the server. */
export class GameState {
  /** How many more tiles the player can buy. */
  leavelPai = MAX_BUYS;
  /** The tiles of the wall, starting with the next one. */
  allPaiData: number[] = [];
  /** The player's hand, in the order in which they got the tiles. */
  handpaiData: number[] = [];
  /** The player's kongs, one value for each. */
  gangpaiData: number[] = [];
  dachupaiData: number[] = [];
  /** The number of moves. The replacement tile after a kong doesn't count as one. */
  optNum = 0;
  /** `CONCEALED_KONG` from a kong until the next discard, otherwise 0. */
  lastId = 0;
  /** The numbers of bought tiles and of kongs, as counted by the server. */
  buy_count = 0;
  gang_num = 0;
  /** How many tiles and kongs it takes in total before the server accepts a ready hand. */
  ting_count = 0;
  /** The tile that was bought last. */
  lpaiVal = 0;
  /** The number of consecutive wins before this game. */
  win_count = 0;
  /** The row of `drawinghand` with the patterns for which the opening hand was arranged. */
  ting_id = 1;
}

/** Returns a copy of the game's state, without any other properties of the object. */
export function stateOf(game: GameState): GameState {
  const state = new GameState();
  for (const name of Object.keys(state) as (keyof GameState)[]) Object.assign(state, { [name]: game[name] });
  return state;
}

interface SavedGame extends GameState {
  act_id: number;
  room_id: number;
  /** Server time of the save, in milliseconds. */
  save_time: number;
}

/** How long a saved game can be resumed, in milliseconds. */
const MAX_AGE = 3600_000;

/** Parses a saved game; returns null if it is invalid or its tiles are incomplete. */
export function readSavedGame(text: unknown): SavedGame | null {
  if (typeof text !== 'string' || !text) return null;

  try {
    const game = parseRemoteJson(text) as SavedGame;
    const { allPaiData, handpaiData, gangpaiData, dachupaiData } = game;
    // Kongs are saved as a single value that stands for four tiles.
    const kongTiles = gangpaiData.flatMap((value) => [value, value, value, value]);
    const tiles = [...allPaiData, ...handpaiData, ...dachupaiData, ...kongTiles];

    const hasFourOfEach = TILE_VALUES.every((kind) => tiles.filter((value) => value === kind).length === 4);
    const hasOtherTiles = tiles.length !== 4 * TILE_VALUES.length;
    return hasFourOfEach && !hasOtherTiles ? game : null;
  } catch {
    return null;
  }
}

/** Whether a game is too old to be resumed. A game without a valid `save_time` counts as too old. */
export function isExpired({ save_time }: Pick<SavedGame, 'save_time'>, now: number): boolean {
  const isRecent = Math.abs(now - save_time) <= MAX_AGE;
  return !isRecent;
}
