import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  /** A streamer's code gives no supplies on this server. They would arrive as push messages. */
  requestSupplies: () => ({}),
};
