import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

/** Requests about the account's levels and privileges, and about the features that are open to it. */
export const accountMessages = defineMessages({
  /** Fetches the privileges that the player's VIP level grants today. */
  getVipPrivileges: request(117047).returns<Privileges>({
    free_adv_left_times: 0,
    day_free_reward: 0,
    can_recv_vip_lv_reward: [],
  }),
  /**
   * Uses VIP privileges. `use_free_adv` 1 uses a free advertisement skip, `use_day_free_reward` 1 claims the daily
   * gift, and `pushreward` 1 requests the rewards as a push message.
   */
  useVipPrivilege: request(117048, {
    use_free_adv: 'int',
    use_day_free_reward: 'int',
    recv_lv_reward: 'int[]',
    pushreward: 'int?',
  }).returns<{ reward?: Prop[] }>(),
  /** Fetches the kinds of platform messages that the player allows, as bit flags. */
  getSubscriptions: request(117052).returns<{ value: number }>({ value: 0 }),
  /** Adds kinds of platform messages to those that the player allows. */
  addSubscriptions: request(117053, { value: 'int' }),
  /** Fetches the account levels whose reward can be claimed. */
  getClaimableLevels: request(117054).returns<{ can_recv_lv: number[] }>({ can_recv_lv: [] }),
  claimLevelRewards: request(117055, { levels: 'int[]' }).returns<{ reward: Prop[] }>({ reward: [] }),
  /** Asks whether the player may pay for anything. `is_open` is 0 if not. */
  isTopUpOpen: request(117057).returns<{ is_open: number }>({ is_open: 0 }),
  /** Asks whether the player may exchange prizes. `is_open` is 0 if not. */
  isPrizeExchangeOpen: request(117065).returns<{ is_open: number }>({ is_open: 0 }),

  vipLevelChanged: push<{ vip_level: number; vip_exp: number }>(17057, { vip_level: 0, vip_exp: 0 }),
  accountLevelChanged: push<{ new_level: number; account_exp: number }>(17094, { account_exp: 0 }),
});

/** The privileges that the player's VIP level grants today. */
export interface Privileges {
  free_adv_left_times: number;
  /** 1 while the daily gift can be claimed. */
  day_free_reward: number;
  /** VIP levels whose reward can be claimed. */
  can_recv_vip_lv_reward: number[];
}
