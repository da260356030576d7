import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  /** Sends nothing. The gifts for a streamer's code would arrive as push messages, but this server has none. */
  requestSupplies: () => ({}),
};
