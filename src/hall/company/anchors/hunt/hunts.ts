import { serverTime } from '../../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../../core/tools/times.ts';

/** A past hunt, in which a player tried to beat a streamer at the table. */
export interface HuntRecord {
  /** User id of the hunter. */
  solo: number;
  /** 1 if the streamer lost. */
  suc: number;
  /** When the hunt took place, in seconds. */
  tm: number;
}

/** A streamer whom players can hunt, which means trying to beat them at the table. */
export interface HuntTarget {
  uid: number;
  /** The coin room where the streamer is playing, or 0. */
  room_id?: number;
  /** 1 while the streamer is live. */
  online?: number;
  record?: HuntRecord[];
}

/** Data of the activity in which players hunt streamers (try to beat them at the table), as sent by the server. */
export interface HuntData {
  list: HuntTarget[];
  /** Number of hunts left today, and the daily maximum, where 0 means no limit. */
  left_tm: number;
  total_tm: number;
}

/** Puts streamers who are live first, followed by the others in descending order of their ids. */
export const sortTargets = (list: readonly HuntTarget[]): HuntTarget[] => {
  const live = list.filter(({ online }) => online);
  const others = list.filter(({ online }) => !online);
  return [...live, ...others.sort((a, b) => b.uid - a.uid)];
};

/** Describes how long ago a time (in seconds) was, in days, hours and minutes; at least one minute. */
export function timeAgoText(time: number): string {
  const { d, h, m } = formatTime_obj(Math.max(60, serverTime.now() / 1000 - time));
  return `${d ? `${d}天` : ''}${h ? `${h}小时` : ''}${m ? `${m}分钟` : ''}前`;
}
