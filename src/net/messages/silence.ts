import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

/** How long the client announces that it will stay silent, in seconds. */
const SILENCE = 60;
let stop: Stop = () => {};

/** Keeps the connection alive while an advertisement or a payment covers the game. */
export async function announceSilence(): Promise<void> {
  stop();
  stop = clock.after(SILENCE * 1000, () => hub.msgHelper.send_keepalive());
  await hub.msgHelper.setKeepalive(SILENCE);
}
