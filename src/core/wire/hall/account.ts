import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

/** Levels, privileges, and what is open to the account. */
export const requests = describe({
  117047: {},
  /** 1 uses a free skip, claims the gift of the day, has the rewards pushed. */
  117048: { use_free_adv: 'int', use_day_free_reward: 'int', recv_lv_reward: 'int[]', pushreward: 'int?' },
  /** Kinds of messages that the player allows, as bits. */
  117052: {},
  117053: { value: 'int' },
  117054: {},
  117055: { levels: 'int[]' },
  117057: {},
  117065: {},
});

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
    /** No list when no level's reward is left. */
    117047: Omit<Privileges, 'can_recv_vip_lv_reward'> & { can_recv_vip_lv_reward?: number[] };
    117048: { reward?: Prop[] };
    117052: { value: number };
    /** No list when no level is left. */
    117054: { can_recv_lv?: number[] };
    117055: { reward: Prop[] };
    /** Not 0: open. */
    117057: { is_open: number };
    117065: { is_open: number };
  }
}
