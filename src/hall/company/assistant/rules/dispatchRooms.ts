import { D } from '../../../../core/config/D.ts';

const ROOMS = 3;

/** Where assistants are sent, from the smallest stake on. */
export const dispatchRooms = (): readonly number[] => D.Client_Config[ROOMS]?.globalArry ?? [];
