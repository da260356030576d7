import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  148107: () => ({ signed_template_list: [], entered_template: 0 }),
};
