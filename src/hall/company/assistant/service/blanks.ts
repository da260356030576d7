/*
 * Default values for assistants and reports, typed in full so that a newly required field must be
 * added here before the code compiles.
 */
import type { AssistantData, AssistantReport } from '../../../../core/wire/hall/assistants.ts';

/** What a server may leave out where it is 0. */
export const BLANK_ASSISTANT: AssistantData = {
  ...{ assistant_id: 0, a_id: 0, is_lock: 0, sort: 0, star_lv: 0, xp1: 0, xp2: 0, hp: 0, cohesion: 0 },
  ...{ tech_val: 0, luck_val: 0, assistant_status1: 0, assistant_status2: 0, assistant_status3: 0 },
  ...{ adv_free_play_tour: 0, adv_free_add_hp: 0, give_coins_now: 0, coins_max: 0 },
  ...{ dispatch_min_gold_nums: 0, dispatch_max_gold_nums: 0, gold_num_1: 0, gold_num_2: 0, bag_golds: 0 },
  ...{ room_id: 0, desk_id: 0, expire_time: 0 },
};

/**
 * `busness_times` defaults to 1, not 0. Shallow copies share the `prop_info` array, so it must not
 * be changed in place.
 */
export const BLANK_REPORT: AssistantReport = {
  ...{ assistant_id: 0, long_time: 0, gold_nums: 0, game_nums: 0, win_nums: 0, consume_hp: 0, get_xp1: 0 },
  ...{ prop_info: [], bag_golds: 0, gold_num_2: 0, busness_type: 0, busness_times: 1, diamond_nums: 0 },
  stop_punish_gold_nums: 0,
};
