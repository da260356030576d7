import { storage } from '../../engine/storage.ts';

/** The two tables, by the name that is in their windows and in what the device remembers. */
export type Key = 'kkf' | 'fkkkf';

/** The operations for a skin, and for a wild tile. */
export const [SKIN, WILD] = [252, 253];

/** Whether a touch lays skins and wild tiles aside, and does not just discard them. */
export const laysAside = (key: Key): boolean => storage.get(`${key}_bupai`) !== 'false';

export const setLaysAside = (key: Key, on: boolean): void => storage.set(`${key}_bupai`, String(on));
