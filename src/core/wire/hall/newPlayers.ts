import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  /** Starts a game in the story for new players. */
  113019: { room_id: 'int' },
  117056: null,
  /** Claims a gift: 1 after two accounts were merged, 2 before the player's first hand, 3 after it. */
  117058: { action: 'int' },
  117059: {},
  117060: { value: 'int' },
  117061: null,
  117062: { is_init: 'int?' },
  117063: null,
  117064: { step: 'int', multiple: 'int?', noob_reward_type: 'int', window_flag: 'int?' },
  117077: null,
  117078: null,
});

export const leftOut = {
  117056: { game_num: 0 },
  117059: { is_reward_0: 0, is_reward_1: 0, all_ju: 0 },
  117061: { value: 0 },
  117062: { step: 0, package_status: 0 },
  117077: { is_received: 0 },
} as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** Number of hands played today in coin rooms. */
    117056: { game_num: number };
    /**
     * The first two fields are 1 if that gift was claimed; `all_ju` is the total number of hands the player has ever
     * played.
     */
    117059: { is_reward_0: number; is_reward_1: number; all_ju: number };
    117061: { value: number };
    /**
     * `step` is the day whose gift can be claimed, 0 for none. `package_status` is 2 once the first box has been
     * opened.
     */
    117062: { step: number; package_status: number };
    117077: { is_received: number };
  }
}
