import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  116005: () => ({ room_list: [] }),
};
