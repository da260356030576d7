import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

/** Requests about the account's levels and privileges, and about the features that are open to it. */
export const requests = defineRequests({
  117047: null,
  /**
   * `use_free_adv` 1 uses a free advertisement skip, `use_day_free_reward` 1 claims the daily gift, and `pushreward` 1
   * requests the rewards as a push message.
   */
  117048: { use_free_adv: 'int', use_day_free_reward: 'int', recv_lv_reward: 'int[]', pushreward: 'int?' },
  /** 117052 fetches the kinds of messages that the player allows, as bit flags. 117053 changes them. */
  117052: null,
  117053: { value: 'int' },
  117054: null,
  117055: { levels: 'int[]' },
  117057: null,
  117065: null,
});

export const leftOut = {
  117047: { free_adv_left_times: 0, day_free_reward: 0, can_recv_vip_lv_reward: [] },
  117052: { value: 0 },
  117054: { can_recv_lv: [] },
  117055: { reward: [] },
  117057: { is_open: 0 },
  117065: { is_open: 0 },
} as const satisfies Record<number, DefaultFields>;

/** What the player's level grants today. */
export interface Privileges {
  free_adv_left_times: number;
  /** 1 while the daily gift can be claimed. */
  day_free_reward: number;
  /** Levels whose reward can be claimed. */
  can_recv_vip_lv_reward: number[];
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    117047: Privileges;
    117048: { reward?: Prop[] };
    117052: { value: number };
    117054: { can_recv_lv: number[] };
    117055: { reward: Prop[] };
    /** `is_open` is 0 if the feature is closed. Any other value means that it is open. */
    117057: { is_open: number };
    117065: { is_open: number };
  }
}
