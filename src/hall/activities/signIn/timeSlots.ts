import type { Prop } from '../../../core/wire/Prop.ts';
import { PayMethod } from './sevenDays.ts';

export interface Slot {
  id: number;
  /** Start and end of the slot, such as "08:00". */
  stime: string;
  etime: string;
  prop: Prop[];
}

export interface TimeLoginData {
  prize_list: Slot[];
  /** The current day as a number, such as 20260131. */
  today: number;
  /** Ids of the slots that have been claimed. */
  receive_step: number[];
  /** How a missed slot can be made up: with an advertisement or by sharing. */
  reissue_type: number;
  /** How the reward of an open slot can be multiplied: with an advertisement or by sharing. */
  times_type: number;
  times_num: number;
}

export type SlotState = 'claimed' | 'early' | 'open' | 'late' | 'missed';

function timestampOf(day: number, time: string): number {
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

/** `now` is the server's time. A slot that is "late" can still be made up. */
export function slotState(data: TimeLoginData, { id, stime, etime }: Slot, now: number): SlotState {
  if (data.receive_step.includes(id)) return 'claimed';
  if (now < timestampOf(data.today, stime)) return 'early';
  if (now <= timestampOf(data.today, etime)) return 'open';
  return data.reissue_type === PayMethod.ADVERT || data.reissue_type === PayMethod.SHARE ? 'late' : 'missed';
}
