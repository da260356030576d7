import { request } from '../../../../net/request.ts';
import { done } from '../../../../services/shared/replies.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    goldRecordService: typeof goldRecordService;
  }
}

export const goldRecordService = {
  /** The newest first; null when they can't be had. */
  getFightHistory: async (fields: { target_user_id: number }) => done(await request(117050, fields)),
};
