import { serverTime } from '../../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../../core/tools/times.ts';

/** A hunt on a streamer. */
export interface HuntRecord {
  /** Who hunted. */
  solo: number;
  /** 1: the streamer lost. */
  suc: number;
  /** Seconds. */
  tm: number;
}

/** A streamer who can be hunted. */
export interface Quarry {
  uid: number;
  /** The coin room where he plays, or 0. */
  room_id?: number;
  /** 1 while he streams. */
  online?: number;
  record?: HuntRecord[];
}

/** What the activity tells. */
export interface HuntData {
  list: Quarry[];
  /** Hunts left today, of so many; 0 for no limit. */
  left_tm: number;
  total_tm: number;
}

/** Those who are live come first. */
export const inOrder = (list: readonly Quarry[]): Quarry[] => {
  const [live, others] = [list.filter(({ online }) => online), list.filter(({ online }) => !online)];
  return [...live, ...others.sort((one, other) => other.uid - one.uid)];
};

/** How long ago a time in seconds was, in whole minutes. */
export function agoWords(time: number): string {
  const { d, h, m } = formatTime_obj(Math.max(60, serverTime.now() / 1000 - time));
  return `${d ? `${d}天` : ''}${h ? `${h}小时` : ''}${m ? `${m}分钟` : ''}前`;
}
