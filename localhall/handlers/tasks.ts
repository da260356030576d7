import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  107024: () => ({ all_title_id: [], new_title_id: [] }),
};
