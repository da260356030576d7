import { readJsonText } from '../../../../services/shared/jsonText.ts';

interface Tile {
  paiVal: number;
  /** Marks special tiles, for example 1 for a wild tile and 10 for a tile that lies face down. */
  paiflg: number;
}

/** A hand won by a streamer, as described by the streamer's client. */
export interface SharedWin {
  gameid: number;
  huname: string;
  /** The patterns that the hand scored for, separated by spaces. */
  extra_data: string;
  hand_Arr: Tile[];
  cpg_Arr: { gangpai_arr: Tile[] }[];
  /** `REPLAYABLE` if the hand can be replayed. */
  type: number;
  roomid: number;
  deskid: number;
  /** When the hand ended, in seconds. */
  endTime: number;
}

interface ReadWin extends Pick<SharedWin, 'gameid' | 'huname'> {
  patterns: string[];
  /** The melds, each followed by null for a gap, and then the other tiles of the hand. */
  tiles: (Tile | null)[];
  /** Request parameters for the replay; null if the hand can't be replayed. */
  replay: { room_id: number; desk_id: number; end_time: number } | null;
}

/** The `type` of a shared win that can be replayed. */
const REPLAYABLE = 1;

const arrayOrEmpty = <T>(value: T[] | undefined): T[] => (Array.isArray(value) ? value : []);
const toNumber = (value: unknown): number => Number(value) || 0;
const isTile = (tile: Tile | null): boolean => Number.isInteger(tile?.paiVal);

/** Reads a shared win. It comes from another player's client, so any field may be missing or invalid. */
export function parseSharedWin(data: string): ReadWin {
  const win = readJsonText<Partial<SharedWin>>(data) ?? {};

  // The tiles: first the melds, each followed by a gap (null), and then the others.
  const melds = arrayOrEmpty(win.cpg_Arr).map((meld) => arrayOrEmpty(meld?.gangpai_arr).filter(isTile));
  const validMelds = melds.filter((meld) => meld.length > 0);
  const meldsWithGaps = validMelds.flatMap((meld) => [...meld, null]);
  const otherTiles = arrayOrEmpty(win.hand_Arr).filter(isTile);

  // An empty text, or two spaces in a row, would result in an empty pattern.
  const patterns = String(win.extra_data ?? '').split(' ');
  const validPatterns = patterns.filter(Boolean);

  const replay = { room_id: toNumber(win.roomid), desk_id: toNumber(win.deskid), end_time: toNumber(win.endTime) };
  const canBeReplayed = win.type === REPLAYABLE;

  return {
    gameid: toNumber(win.gameid),
    huname: String(win.huname ?? ''),
    patterns: validPatterns,
    tiles: [...meldsWithGaps, ...otherTiles],
    replay: canBeReplayed ? replay : null,
  };
}
