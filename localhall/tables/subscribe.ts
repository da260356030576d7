import type { TableRows } from '../resources.ts';

/** Templates of the messages that the mini-game platform may send to players. */
export const subscribe: TableRows<'subscribe'> = {
  id: 'id',
  rows: [
    { id: 5, templateID: 'local-vip' },
    { id: 7, templateID: 'local-sign-in' },
    { id: 8, templateID: 'local-new-player' },
  ],
};
