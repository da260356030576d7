import { clock } from '../src/engine/clock.ts';
import type { Desk } from './Desk.ts';

/** How long bots take to reply to a player, in milliseconds. By then, an item thrown at them has landed. */
const REPLY_DELAY = 3000;

/** Desks where a bot is about to reply. */
const waitingDesks = new WeakSet<Desk>();

/**
 * Lets a bot reply to what a player has said or thrown at it, unless the hand ends first. At each desk, only one reply
 * is prepared at a time, so that a player who sends a lot isn't flooded with replies.
 */
export function replyLater(desk: Desk, reply: () => void): void {
  if (waitingDesks.has(desk)) return;

  waitingDesks.add(desk);
  clock.after(REPLY_DELAY, () => {
    waitingDesks.delete(desk);
    if (desk.isPlaying) reply();
  });
}
