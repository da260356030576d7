import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // The first, third and fifth number are the goods that contain one use of the props (helping items) shuffle, look and
  // hint. The client ignores all other numbers.
  { id: 29, globalArry: [811, 1, 812, 1, 813, 1, 811, 1] },
  // How long a player has to remove the next pair so that the chain of pairs goes on, in seconds, and how many times a
  // chain can double the points.
  { id: 30, globalArry: [8, 5] },
  // The item id of hints, and how long a player has to be idle before the client points out the hint button, in
  // seconds.
  { id: 33, globalArry: [3029, 10] },
];
