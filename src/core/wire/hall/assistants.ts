import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const assistantFields = { assistant_id: 'int' } as const;
const watchFields = { user_id: 'int', room_id: 'int' } as const;

/** Default values: an assistant that isn't owned and is idle. */
const ASSISTANT: DefaultsOf<AssistantData> = {
  a_id: 0,
  is_lock: 0,
  sort: 0,
  star_lv: 0,
  xp1: 0,
  xp2: 0,
  hp: 0,
  cohesion: 0,
  tech_val: 0,
  luck_val: 0,
  assistant_status1: 0,
  assistant_status2: 0,
  assistant_status3: 0,
  give_coins_now: 0,
  coins_max: 0,
  adv_free_play_tour: 0,
  adv_free_add_hp: 0,
  dispatch_min_gold_nums: 0,
  dispatch_max_gold_nums: 0,
  gold_num_1: 0,
  gold_num_2: 0,
  bag_golds: 0,
  room_id: 0,
  desk_id: 0,
  expire_time: 0,
};

export const assistantMessages = defineMessages({
  /**
   * Fetches all assistants, or only the one of the given kind. If `a_type` is 1, `assistant_id` is an `a_id` instead of
   * a kind. `guidance` is 0 while the player can still claim the reward for the tutorial on sending out an assistant.
   */
  getAssistants: request(141001, { a_type: 'int(1)', assistant_id: 'int?' }).returns<{
    assistant_arr: AssistantData[];
    guidance: number;
  }>({ guidance: 0, assistant_arr: [ASSISTANT] }),
  /**
   * Gives the assistant one more star. `plus_max_gold` in the reply says how many more coins the assistant can now take
   * along when sent out to play.
   */
  addAssistantStar: request(141002, assistantFields).returns<{ plus_max_gold: number }>({ plus_max_gold: 0 }),
  /** Gives the assistant coins as a present. Their number depends on how many presents were already given today. */
  giveCoinsToAssistant: request(141003, assistantFields),
  /** Uses an item on the assistant. `use_type` is the type in the item's row of `LoveItem`. */
  useItemOnAssistant: request(141004, { ...assistantFields, use_type: 'int', item_id: 'int' }).returns<{
    xp1: number;
    xp2: number;
  }>({ xp1: 0, xp2: 0 }),
  /** Makes this assistant follow the player. */
  makeAssistantFollow: request(141005, assistantFields),
  /** Sends the assistant out to play in these rooms, with `score` coins of the player. */
  sendAssistantToPlay: request(141006, { ...assistantFields, score: 'int', room_ids: 'int[]' }),
  /** Calls back an assistant who was sent out to play. */
  callAssistantBack: request(141007, assistantFields),
  /** Fetches the results of an assistant that was sent out to play, once it is back. */
  getAssistantReport: request(141008, assistantFields).returns<AssistantReport>({
    long_time: 0,
    gold_nums: 0,
    game_nums: 0,
    win_nums: 0,
    consume_hp: 0,
    get_xp1: 0,
    bag_golds: 0,
    gold_num_2: 0,
    busness_type: 0,
    diamond_nums: 0,
    stop_punish_gold_nums: 0,
    busness_times: 1,
    prop_info: [{ gold_num: 0, drop_prop_info: [] }],
  }),
  /** Fetches the hands that an assistant has played while away, or those of all assistants if the id is 0. */
  getAssistantHands: request(141009, assistantFields).returns<{ assistant_record: AssistantGameRecord[] }>({
    assistant_record: [{ gold_num: 0, desk_id: 0 }],
  }),
  /**
   * Collects what the assistant has won while away. `busness_type` is the offer to multiply these gains that the player
   * has accepted, as in `AssistantReport`; 0 for none.
   */
  collectAssistantGains: request(141010, { ...assistantFields, busness_type: 'int(2)' }),
  /**
   * Reports that the player has watched an advertisement for an assistant. It raises the assistant's closeness (how
   * much they like the player) if `adv_type` is 1, or their energy if it is 2.
   */
  reportAssistantAdvert: request(141012, { ...assistantFields, adv_type: 'int' }).returns<{ cohesion: number }>(),
  /** Reports that the tutorial on sending out an assistant was watched to the end (1) or skipped (0). */
  reportDispatchTutorial: request(141013, { guidance_is_get: 'int(1)' }),
  /** Starts watching an assistant play. The key in the message header is the assistant's `a_id`. */
  watchAssistant: request(113015, watchFields),
  stopWatchingAssistant: request(113016, watchFields),

  assistantChanged: push<{ assistant_date: { assistant_id: number } }>(41020),
});

/** What an assistant is doing at the moment. */
export const AssistantState = { IDLE: 0, MATCHING: 1, BACK: 2, PLAYING: 3 } as const;

/**
 * An assistant, which is a bot that plays for the player. The server also sends the assistants that the player doesn't
 * own.
 */
export interface AssistantData {
  /** The kind of assistant, which is also the id of its row in the table `assistant`. */
  assistant_id: number;
  /** The assistant's user id at tables; 0 until the player owns the assistant. */
  a_id: number;
  /** Despite its name, 1 if the player owns the assistant. */
  is_lock: number;
  /** Assistants with a lower number are listed first. Those that the player doesn't own come after all others. */
  sort: number;
  star_lv: number;
  /** The assistant's current experience, and how much is needed for the next star. */
  xp1: number;
  xp2: number;
  /** The assistant's energy, which playing uses up. */
  hp: number;
  /** How much the assistant likes the player. This makes the assistant luckier. */
  cohesion: number;
  /** How well the assistant plays, and how lucky it is. */
  tech_val: number;
  luck_val: number;
  /** What the assistant is doing, as a value of `AssistantState`. */
  assistant_status1: number;
  /** 1 for the assistant who follows the player. */
  assistant_status2: number;
  /** 1 if the assistant comes back after the current hand. */
  assistant_status3: number;
  /**
   * How many more advertisements the player can watch today to make the assistant like them more, and how many to
   * restore the assistant's energy.
   */
  adv_free_play_tour: number;
  adv_free_add_hp: number;
  /** How many times the player has given the assistant coins today, and the daily maximum. */
  give_coins_now: number;
  coins_max: number;
  /**
   * Minimum and maximum number of coins that the assistant can take along when sent out to play. A maximum of -1 means
   * that there is no limit.
   */
  dispatch_min_gold_nums: number;
  dispatch_max_gold_nums: number;
  /** Coins of the assistant that was sent out: at the start, now, and in the lucky bags found on the way. */
  gold_num_1: number;
  gold_num_2: number;
  bag_golds: number;
  room_id: number;
  desk_id: number;
  /** When the assistant was sent out, in seconds. */
  expire_time: number;
}

/** Lucky bags of one kind that an assistant has brought back. */
export interface LuckyBags {
  /**
   * The kind of the lucky bags, starting at 1. The assistant's row in the table `assistant` lists the names and
   * pictures of all kinds.
   */
  prop_id: number;
  prop_num: number;
  /** The coins and the other items in the lucky bags. */
  gold_num: number;
  drop_prop_info: Prop[];
}

/** How the assistant has done while it was sent out. */
export interface AssistantReport {
  assistant_id: number;
  /** How long the assistant was away, in seconds. */
  long_time: number;
  /** Coins that the assistant has won; below 0 if they were lost. */
  gold_nums: number;
  game_nums: number;
  win_nums: number;
  consume_hp: number;
  get_xp1: number;
  prop_info: LuckyBags[];
  bag_golds: number;
  /**
   * Coins that the player gets back: those that the assistant has taken along, plus the winnings, minus
   * `stop_punish_gold_nums`.
   */
  gold_num_2: number;
  /**
   * Offer to multiply the assistant's gains by `busness_times`: 1 in return for watching an advertisement, 2 for
   * diamonds, 0 for no offer.
   */
  busness_type: number;
  busness_times: number;
  diamond_nums: number;
  /** Coins deducted because the assistant was called back early. */
  stop_punish_gold_nums: number;
}

/** A hand that an assistant has played while away. */
export interface AssistantGameRecord {
  assistant_id: number;
  a_id: number;
  /** When the hand started and ended, in seconds. */
  start_time: number;
  end_time: number;
  /** Result of the hand: 1 won, 2 lost. */
  result: number;
  gold_num: number;
  game_id: number;
  desk_id: number;
}
