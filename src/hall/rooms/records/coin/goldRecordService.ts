import { successOrNull } from '../../../../core/tools/replies.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { request } from '../../../../net/request.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    goldRecordService: typeof goldRecordService;
  }
}

export const goldRecordService = {
  /** Returns the latest hands first, or null if the request failed. */
  getFightHistory: async (fields: { target_user_id: number }) =>
    successOrNull(await request(Hall.getRecentHands, fields)),
};
