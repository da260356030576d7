import { D } from '../../../../core/config/D.ts';

const ROOMS_ROW = 3;

/** Rooms to which assistants can be sent, the smallest stake first. */
export const dispatchRooms = (): readonly number[] => D.Client_Config[ROOMS_ROW]?.globalArry ?? [];
