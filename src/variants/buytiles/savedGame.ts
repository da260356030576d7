import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { TILE_VALUES } from './wall.ts';

/** Fields of a game that are saved on the server and restored from there. */
export const SAVED_FIELDS = [
  'leavelPai',
  'allPaiData',
  'handpaiData',
  'gangpaiData',
  'dachupaiData',
  'optNum',
  'lastId',
  'buy_count',
  'gang_num',
  'ting_count',
  'lpaiVal',
  'win_count',
  'ting_id',
] as const;

export interface SavedFields {
  leavelPai: number;
  allPaiData: number[];
  handpaiData: number[];
  gangpaiData: number[];
  dachupaiData: number[];
  optNum: number;
  lastId: number;
  buy_count: number;
  gang_num: number;
  ting_count: number;
  lpaiVal: number;
  win_count: number;
  ting_id: number;
}

interface SavedGame extends SavedFields {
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
