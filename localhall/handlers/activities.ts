import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  108007: () => ({}),
  108021: () => ({ act_list: [], pop_after_join: 0 }),
  108023: () => ({}),
};
