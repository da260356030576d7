import { storage } from '../../engine/storage.ts';

/** The two games with skin tiles (bonus tiles), by the name that is part of their windows and storage keys. */
export type TableKey = 'kkf' | 'fkkkf';

/** The operations that set aside a skin tile (bonus tile), and a wild tile. */
export const [SKIN, WILD] = [252, 253];

/** The red dragon always is a skin tile (bonus tile). If it is turned up, the white dragon is one, too. */
export const [RED_DRAGON, WHITE_DRAGON] = [5, 7];

/** Whether tapping a skin tile (bonus tile) or a wild tile sets it aside instead of discarding it. */
export const isAsideEnabled = (key: TableKey): boolean => storage.get(`${key}_bupai`) !== 'false';

export const setAsideEnabled = (key: TableKey, isOn: boolean): void => storage.set(`${key}_bupai`, String(isOn));
