import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  /** A streamer's code grants no supplies here; they would come as pushes. */
  139008: () => ({}),
};
