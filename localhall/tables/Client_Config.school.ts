import type { TableRows } from '../resources.ts';

/**
 * For a new player's first game: the rooms to choose from, a text about each room, and the time to choose, in seconds.
 */
export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  {
    id: 20,
    globalArry: [1011, 1001, 1021],
    globalString: '规则简单，上手最快|换三张，一胡再胡|拐着弯凑出好牌',
    globalInt32: 15,
  },
];
