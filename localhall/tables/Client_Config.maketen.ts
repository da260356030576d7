import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // For shuffle, look, hint and shuffle again: the goods that contain one use, and 1 if an advertisement can earn it.
  { id: 29, globalArry: [811, 1, 812, 1, 813, 1, 811, 1] },
  // How long a player has for the next pair, in seconds, and how many times this can double the points.
  { id: 30, globalArry: [8, 5] },
  // The item id of hints, and the number of seconds after which the client points them out.
  { id: 33, globalArry: [3029, 10] },
];
