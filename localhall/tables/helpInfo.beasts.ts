/*
 * Holds the help page on the divine beasts' rooms.
 */
import type { TableRows } from '../resources.ts';

/**
 * `godBeastRoom.ts` puts this id into each room's `helpinfo`.
 */
export const BEAST_RULES = 8008;

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  { id: BEAST_RULES, title: '神兽宝藏', content: `ab_text://help_${BEAST_RULES}` },
];
