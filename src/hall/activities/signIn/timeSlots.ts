import type { Prop } from '../../../core/wire/Prop.ts';
import { Way } from './sevenDays.ts';

export interface Slot {
  id: number;
  /** Times of the day, as "08:00". */
  stime: string;
  etime: string;
  prop: Prop[];
}

export interface TimeLoginData {
  prize_list: Slot[];
  /** Year, month and day, as 20260131. */
  today: number;
  /** Slots already claimed. */
  receive_step: number[];
  /** What a missed slot is had for: of `Way`. */
  reissue_type: number;
  /** What doubles an open one. */
  times_type: number;
  times_num: number;
}

export type SlotState = 'claimed' | 'early' | 'open' | 'late' | 'missed';

function timeOn(day: number, time: string): number {
  const [hours = 0, minutes = 0, seconds = 0] = time.split(':').map(Number);
  return new Date(
    Math.floor(day / 10000),
    (Math.floor(day / 100) % 100) - 1,
    day % 100,
    hours,
    minutes,
    seconds,
  ).getTime();
}

/** `now` is the server's time. "late" can still be had. */
export function slotState(data: TimeLoginData, { id, stime, etime }: Slot, now: number): SlotState {
  if (data.receive_step.includes(id)) return 'claimed';
  if (now < timeOn(data.today, stime)) return 'early';
  if (now <= timeOn(data.today, etime)) return 'open';
  return data.reissue_type === Way.ADVERT || data.reissue_type === Way.SHARE ? 'late' : 'missed';
}
