import { readJsonText } from '../../../../services/shared/jsonText.ts';

interface Tile {
  paiVal: number;
  /** 1 for a wild one, 10 for one that lies on its face. */
  paiflg: number;
}

/** A great hand as its streamer's client has described it. */
export interface SharedWin {
  gameid: number;
  huname: string;
  /** What it scored for, with blanks between. */
  extra_data: string;
  hand_Arr: Tile[];
  cpg_Arr: { gangpai_arr: Tile[] }[];
  /** 1: the hand can be watched. */
  type: number;
  roomid: number;
  deskid: number;
  /** Seconds. */
  endTime: number;
}

interface ReadWin extends Pick<SharedWin, 'gameid' | 'huname'> {
  scored: string[];
  /** Melds first, each with an empty place behind it. */
  tiles: (Tile | null)[];
  /** What is asked for to watch it; null when it can't be. */
  replay: { room_id: number; desk_id: number; end_time: number } | null;
}

const listOf = <T>(value: T[] | undefined): T[] => (Array.isArray(value) ? value : []);
const numberOf = (value: unknown): number => Number(value) || 0;
const isTile = (tile: Tile | null): boolean => Number.isInteger(tile?.paiVal);

/** It comes from another player's client, so nothing in it is sure to be there. */
export function readWin(data: string): ReadWin {
  const win = readJsonText<Partial<SharedWin>>(data) ?? {};
  const melds = listOf(win.cpg_Arr).map((meld) => listOf(meld?.gangpai_arr).filter(isTile));
  return {
    gameid: numberOf(win.gameid),
    huname: String(win.huname ?? ''),
    scored: String(win.extra_data ?? '')
      .split(' ')
      .filter(Boolean),
    tiles: [
      ...melds.filter(({ length }) => length).flatMap((meld) => [...meld, null]),
      ...listOf(win.hand_Arr).filter(isTile),
    ],
    replay:
      win.type === 1
        ? { room_id: numberOf(win.roomid), desk_id: numberOf(win.deskid), end_time: numberOf(win.endTime) }
        : null,
  };
}
