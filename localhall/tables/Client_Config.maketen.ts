import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // What one use of each prop costs, and whether an advertisement earns it: shuffle, look, hint, shuffle.
  { id: 29, globalArry: [811, 1, 812, 1, 813, 1, 811, 1] },
  // Seconds in which the next pair must follow, and how often that doubles the points.
  { id: 30, globalArry: [8, 5] },
  // After so many seconds the hint is pointed out.
  { id: 33, globalArry: [3029, 10] },
];
