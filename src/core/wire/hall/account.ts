import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';
import type { Prop } from '../Prop.ts';

/** Levels, privileges, and what is open to the account. */
export const requests = describe({
  117047: null,
  /** 1 uses a free skip, claims the gift of the day, has the rewards pushed. */
  117048: { use_free_adv: 'int', use_day_free_reward: 'int', recv_lv_reward: 'int[]', pushreward: 'int?' },
  /** Kinds of messages that the player allows, as bits. */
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
} as const satisfies Record<number, Blank>;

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
    /** Not 0: open. */
    117057: { is_open: number };
    117065: { is_open: number };
  }
}
