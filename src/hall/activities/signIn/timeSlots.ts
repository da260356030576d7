import type { Prop } from '../../../core/wire/Prop.ts';
import { PayMethod } from './sevenDays.ts';

export interface Slot {
  id: number;
  /** When the time slot starts and ends, such as "08:00". */
  stime: string;
  etime: string;
  prop: Prop[];
}

export interface TimeLoginData {
  prize_list: Slot[];
  /** The current day as a number, such as 20260131. */
  today: number;
  /** The ids of the time slots whose rewards the player has claimed today. */
  receive_step: number[];
  /** How a missed slot can be made up: with an advertisement or by sharing. */
  reissue_type: number;
  /** How the reward of an open slot can be multiplied: with an advertisement or by sharing. */
  times_type: number;
  times_num: number;
}

export type SlotState = 'claimed' | 'early' | 'open' | 'late' | 'missed';

/** Returns the timestamp of a time, such as "08:00", on a day that is given as a number, such as 20260131. */
function timestampOf(date: number, time: string): number {
  const [hours = 0, minutes = 0, seconds = 0] = time.split(':').map(Number);
  const year = Math.floor(date / 10000);
  const month = Math.floor(date / 100) % 100;
  const day = date % 100;
  return new Date(year, month - 1, day, hours, minutes, seconds).getTime();
}

/** Returns the state of a time slot at the server's time `now`. A slot that is "late" can still be made up. */
export function slotState(data: TimeLoginData, { id, stime, etime }: Slot, now: number): SlotState {
  if (data.receive_step.includes(id)) return 'claimed';
  if (now < timestampOf(data.today, stime)) return 'early';
  if (now <= timestampOf(data.today, etime)) return 'open';
  const canBeMadeUp = data.reissue_type === PayMethod.ADVERT || data.reissue_type === PayMethod.SHARE;
  return canBeMadeUp ? 'late' : 'missed';
}
