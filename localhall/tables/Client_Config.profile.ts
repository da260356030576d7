import type { TableRows } from '../resources.ts';

/** All mahjong games with coin rooms. */
export const MAHJONG_GAMES = [
  1066, 1079, 1080, 4040, 4041, 4064, 4066, 4098, 4099, 4113, 4118, 4120, 4123, 4126, 4127, 4128, 4131, 4132, 4133,
  4134, 4135, 4136, 4137, 4142, 4144, 4146, 4149, 4150,
];

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // The number of portraits to choose from, and the beginning of their addresses.
  { id: 23, globalInt32: 20, globalString: 'ab_role_head://' },
  // Games whose records show how a hand ended.
  { id: 28, globalArry: MAHJONG_GAMES },
];
