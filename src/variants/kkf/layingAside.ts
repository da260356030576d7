import { storage } from '../../engine/storage.ts';

/** The operations for a skin, and for a wild tile. */
export const [SKIN, WILD] = [252, 253];

const KEY = 'kkf_bupai';

/** Whether a touch lays skins and wild tiles aside, and does not just discard them. The device remembers it. */
export const laysAside = (): boolean => storage.get(KEY) !== 'false';

export const setLaysAside = (on: boolean): void => storage.set(KEY, String(on));
