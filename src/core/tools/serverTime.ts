import { clock } from '../../engine/clock.ts';

/** The server's time in milliseconds. The session state sets the offset at every login and keepalive. */
export const serverTime = {
  offset: 0,
  now(): number {
    return clock.now() + this.offset;
  },
};
