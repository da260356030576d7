import { clock } from '../../engine/clock.ts';
import { serverTime } from '../tools/serverTime.ts';
import { state } from './state.ts';

/** Takes over the server's time in milliseconds; 0 or less means that it isn't known. */
export function setServerTime(ms: number): void {
  if (ms > 0) serverTime.offset = ms - clock.now();
}

export function getServerTime(): number {
  return serverTime.now();
}

/** Of the device, not of the server. */
export function getNowTimeHours(): number {
  return new Date(clock.now()).getHours();
}

export function setInBackground(hidden: boolean): void {
  state.isInBackground = hidden;
  state.startInBackgroundTime = hidden ? serverTime.now() : 0;
}
