/*
 * Answers two requests, known only by number, with empty lists.
 */
import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  105002: () => ({ data: [] }),
  105003: () => ({ data: [] }),
};
