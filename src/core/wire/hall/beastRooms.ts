import { describe, type RequestsOf } from '../fieldKinds.ts';
import { type Blank, zeros } from '../leftOut.ts';

export const requests = describe({
  145001: null,
  145002: { room_id: 'int' },
  145004: { room_id: 'int', multi: 'int' },
  145006: null,
});

interface OpenRoom {
  room_id: number;
  /** 1 for an open room. */
  active: number;
  /** Seconds. */
  expire_at: number;
  /** Hands played, and how many there are. */
  ju: number;
  ju_limit: number;
  win_score: number;
  /** Kind and price of the reward, how often it can be had at the end, and what that costs. */
  recv_type: [type: number, cost: number, times: number, timesCost: number];
}

/** Of a room, which ends with its reward. */
export interface Opening {
  room_id: number;
  /** Seconds. */
  start: number;
  end: number;
  /** Hands played, and how many there are. */
  ju: number;
  limit: number;
  score: number;
  /** 1 once the reward was taken. */
  recv: number;
}

export const leftOut = {
  145001: { data: [{ active: 0, ju: 0, win_score: 0, recv_type: [] }] },
  145002: { players: [] },
  145004: { gold_num: 0 },
  145006: { data: [{ ju: 0, score: 0, recv: 0 }] },
  /** What a hand has brought. */
  45101: zeros('total_score cur_score single_type single_cost multi_n multi_cost'),
} as const satisfies Record<number, Blank>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** By room id. */
    145001: { data: Record<number, OpenRoom | undefined> };
    /** By seat. */
    145002: { desk_id: number; room_id: number; players: number[] };
    145004: { gold_num: number };
    145006: { data: Opening[] };
  }
}
