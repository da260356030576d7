import { request } from '../../../../net/request.ts';
import { done } from '../../../../services/shared/replies.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    goldRecordService: typeof goldRecordService;
  }
}

/** A hand that somebody played in a coin room. */
export interface GoldRecord {
  /** 1 won, 2 lost, else drawn. */
  result: number;
  room_id: number;
  desk_id: number;
  /** Seconds. */
  end_time: number;
  score: number;
  /** What was played for. */
  consume_type: number;
}

export const goldRecordService = {
  /** The newest first; null when they can't be had. */
  getFightHistory: async (fields: { target_user_id: number }) => done(await request(117050, fields)),
};
