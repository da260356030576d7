import { type DefaultFields, zeroDefaults } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  145001: null,
  145002: { room_id: 'int' },
  145004: { room_id: 'int', multi: 'int' },
  145006: null,
});

interface OpenRoom {
  room_id: number;
  /** 1 if the room is open. */
  active: number;
  /** In seconds. */
  expire_at: number;
  /** Number of hands played, and the total number of hands. */
  ju: number;
  ju_limit: number;
  win_score: number;
  /**
   * How the reward is paid for (0 free, 1 an advertisement, 2 diamonds) and its price. Then the factor by which it can
   * be multiplied at the end, and the price of that in diamonds.
   */
  recv_type: [type: number, cost: number, times: number, timesCost: number];
}

/** A limited time in which a room is open to the player. It ends early when the reward is taken. */
export interface Opening {
  room_id: number;
  /** In seconds. */
  start: number;
  end: number;
  /** Number of hands played, and the total number of hands. */
  ju: number;
  limit: number;
  score: number;
  /** 1 once the reward has been taken. */
  recv: number;
}

export const leftOut = {
  145001: { data: [{ active: 0, ju: 0, win_score: 0, recv_type: [] }] },
  145002: { players: [] },
  145004: { gold_num: 0 },
  145006: { data: [{ ju: 0, score: 0, recv: 0 }] },
  /** The result of a hand. */
  45101: zeroDefaults('total_score cur_score single_type single_cost multi_n multi_cost'),
} as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** The rooms that are open to the player, by room id. */
    145001: { data: Record<number, OpenRoom | undefined> };
    /** `players` is in the order of the seats. */
    145002: { desk_id: number; room_id: number; players: number[] };
    145004: { gold_num: number };
    145006: { data: Opening[] };
  }
}
