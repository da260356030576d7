import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

/** How long the server is asked to keep a silent connection open, in seconds. */
const SILENCE_SECONDS = 60;
let stopTimer: Stop = () => {};

/** Keeps the connection open for up to a minute while an advertisement or a payment covers the game. */
export async function announceSilence(): Promise<void> {
  stopTimer();
  // The next regular keepalive restores the usual time limits.
  stopTimer = clock.after(SILENCE_SECONDS * 1000, () => hub.msgHelper.send_keepalive());
  await hub.msgHelper.setKeepalive(SILENCE_SECONDS);
}
