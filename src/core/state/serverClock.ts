import { clock } from '../../engine/clock.ts';
import { serverTime } from '../tools/serverTime.ts';
import { state } from './state.ts';

/**
 * Sets the server's time in milliseconds. Values of 0 or less are ignored, because they mean that the time isn't known.
 */
export function setServerTime(ms: number): void {
  if (ms > 0) serverTime.offset = ms - clock.now();
}

export function getServerTime(): number {
  return serverTime.now();
}

/** The hour on the device's clock, not on the server's. */
export function getNowTimeHours(): number {
  return new Date(clock.now()).getHours();
}

export function setInBackground(isHidden: boolean): void {
  state.isInBackground = isHidden;
  state.startInBackgroundTime = isHidden ? serverTime.now() : 0;
}
