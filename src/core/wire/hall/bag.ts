import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const ITEMS: DefaultsOf<{ data: BagItem[] }> = { data: [{ num: 0, expire_time: 0 }] };

const SUMMON: DefaultsOf<SummonState> = {
  free_call_num_max: 0,
  free_call_num: 0,
  all_num: 0,
  need_call_num: 0,
  add_call_time: 0,
  add_call: 0,
  max_num: 0,
};

export const bagMessages = defineMessages({
  /** Fetches the player's skins or, if `all_flag` is 1, all skins. */
  getSkins: request(105002, { all_flag: 'int' }).returns<{ data: DressItem[] }>({ data: [] }),
  getBag: request(105003).returns<{ data: BagItem[] }>(ITEMS),
  equipSkin: request(105004, { equip_id: 'int', equip_type: 'int' }),
  /** Fetches the items that can be thrown at other players, with their prices. */
  getThrowableItems: request(105005).returns<{ data: ThrowableItem[] }>({ data: [{ real_price: 0 }] }),
  /** Uses items. Some require the place where they are used, or a phone number and the code sent to it. */
  useItems: request(105006, {
    prop_info: [{ prop_id: 'int', prop_num: 'int(1000000)' }],
    schema_type: 'int?',
    room_id: 'int?',
    tel: 'text(20)?',
    /**
     * The code sent to the phone. If the item is a ticket to a televised final, this is JSON with the code and the
     * player's contact data.
     */
    ver_code: 'text(1000)?',
  }),
  /** Reports that the player has looked at items in the bag (type 1), or at a skin (type 2). */
  markItemsSeen: request(105007, { type: 'int', prop_id: 'int?', prop_ids: 'int[]?' }),
  /** Combines items into others. */
  combineItems: request(105009, { prop_info: [{ prop_id: 'int', prop_num: 'int(1000000)' }], window_flag: 'int' }),
  /** Fetches the voices that the player owns and the one in use, by game id. */
  getVoices: request(105011).returns<{ owned_voice: Record<number, number[]>; used_voice: Record<number, number> }>({
    owned_voice: {},
    used_voice: {},
  }),
  useVoice: request(105012, { game_id: 'int', voice_id: 'int' }),
  /** Fetches the player's state in a summon, which is a prize draw. */
  getSummon: request(105013, { dress_id: 'int' }).returns<SummonState>(SUMMON),
  /** Draws `num` prizes. */
  drawFromSummon: request(105014, { num: 'int(100)', dress_id: 'int' }).returns<SummonState>(SUMMON),
  /** Reports that the player has looked at a title. */
  markTitleSeen: request(107024, { title_id: 'int' }).returns<{ all_title_id?: number[]; new_title_id: number[] }>({
    new_title_id: [],
  }),
  changeTitle: request(117029, { title_id: 'int' }),

  /** The number of items in the bag has changed. `data` contains the changed items in their current state. */
  bagChanged: push<{ data: BagItem[] }>(5008, ITEMS),
  titlesChanged: push<{ all_title_id: number[]; new_title_id: number[] }>(7800, { all_title_id: [], new_title_id: [] }),
  /** The player's diamonds (1) or coins (2) have changed. */
  balanceChanged: push<{ change_type: number; cur_value: number }>(17020, { cur_value: 0 }),
  /** The player's balance for battle rooms has changed. */
  battleBalanceChanged: push<{ ret: number; score: number }>(17254, { score: 0 }),
  /** Items that the player has received, to be shown in a popup. */
  rewardReceived: push<RewardPush>(5700),
});

/** The player's state in a summon, which is a prize draw. */
export interface SummonState {
  /** Number of free draws per day, and how many of them were used today. */
  free_call_num_max: number;
  free_call_num: number;
  /** Seconds until the next free draw. */
  left_time?: number;
  /** 0 until the player has drawn ten prizes at once for the first time. */
  first?: number;
  all_num: number;
  /**
   * The player gets a bonus after a certain number of draws: how many are left until then, and the items in the bonus.
   */
  need_call_num: number;
  prop?: Prop[];
  /**
   * One of the prizes is guaranteed after `max_num` draws. `add_call_time` counts the draws so far, and `add_call` is 1
   * once the player has won this prize.
   */
  add_call_time: number;
  add_call: number;
  max_num: number;
  /** The bonus that the player has earned with these draws. */
  addup_prop?: Prop[];
}

export interface BagItem {
  item_id: number;
  item_name?: string;
  num: number;
  /** When the item expires, in seconds; 0 if it never expires. */
  expire_time: number;
  /** 1 until the player has looked at the item. */
  new_flag?: number;
  user_prop_id?: number;
  /** JSON text that says how many of the coupons expire first, and when. */
  coupon?: string;
  /** For items that open a window: the id of that window's row in the config table `systemUI`. */
  effect_parameter?: number;
}

export interface DressItem {
  dress_id: number;
  /** One of `kOrnamentType`. */
  dress_type: number;
  new_flag?: number;
  own_flag?: number;
  use_flag?: number;
  forever_flag?: number;
  expire_time?: number;
  /** 1 if the shop sells the skin and the player doesn't own it permanently. */
  can_buy?: number;
}

/** An item that the player may throw at other players. */
export interface ThrowableItem {
  goods_id: number;
  dress_id: number;
  /** Price for throwing the item once; 0 if it is currently free. */
  real_price: number;
}

/** Additional offers that the server sends with received items, for example to double them. */
export interface RewardOptions {
  /**
   * The kinds of the offers: 2 and 3 multiply the items, 4 opens a window. `reward_multiple` has a value for each of
   * them: the factor, or the row of `systemUI` that names the window.
   */
  reward_type?: number[];
  reward_multiple?: number[];
  act_id?: number;
  act_type?: number;
  reward_time?: number;
}

/** Items that the player has received, to be shown in a popup. */
export interface RewardPush extends RewardOptions {
  /** Selects the popup: 0 is the general one, and `WindowType` in `rewardPush.ts` lists the others. */
  window_type: number;
  data?: Prop[];
  /**
   * What the player has received instead of items that they already owned. `origin_prop_id` is such an item, which is
   * also in `data`.
   */
  extra_compensate?: (Prop & { origin_prop_id: number })[];
}
