/** Fields in the order in which they travel. Those of every other request come in the order in which they were set. */
// biome-ignore format: one name a line would take a hundred lines
export const REQUEST_FIELDS: Readonly<Record<number, readonly string[]>> = {
  108002: [
    'act_id', 'refresh', 'wealth_god_type', 'hall', 'game_id', 'prop_id', 'prop_num', 'room_lv', 'red_bag_owner_uid',
    'date',
  ],
  108003: [
    'act_id', 'lottery_type', 'buy_types', 'task_id', 'grade', 'cat_type', 'goods_id', 'advert', 'is_extra', 'desk_id',
    'card_type', 'seven_type', 'seven_day', 'seven_task_id', 'sub_task_id', 'register_name', 'register_cardID',
    'register_phone', 'register_code', 'clearing_pay_type', 'zfb_account', 'zfb_name', 'progress_index', 'room_level',
    'reward_type', 'uid_index', 'extra_index', 'seven_reward_type', 'claim_type', 'new_day_index', 'gift_bag_id',
    'red_bag_owner_uid', 'date',
  ],
  116001: [
    'game_id', 'user_num', 'last_key', 'di_jin', 'ju_shu', 'play_type', 'pay_type', 'rule_num', 'rule', 'flg_ip',
    'flg_gps', 'flg_gps_out', 'flg_emo', 'flg_ready', 'flg_voice', 'ip', 'gps_x', 'gps_y', 'model', 'voice_call',
    'flg_site', 'match_entry_id', 'desk_match_id', 'is_mj_creator', 'mj_name', 'trusteeship', 'enter_type', 'gf_rule',
  ],
  116060: [
    'begin_time', 'end_time', 'count', 'day_type', 'time_type', 'game_ids', 'desk_id', 'to_uid', 'match_entry_id',
  ],
  117090: [
    'game_id', 'rank_type', 'game_diff', 'settle_type', 'max_score', 'remain_nums', 'max_hit', 'play_time', 'prop_id',
    'prop_type', 'prop_num',
  ],
  148124: [
    'match_name', 'match_type', 'self_build_id', 'password', 'is_open', 'c_time', 'e_time', 'game_id', 'rule',
    'player_max', 'think_time', 'game_inning', 'match_game_rule', 'match_entry_id',
  ],
  153008: ['room_types'],
  155003: [
    'type', 'type_child', 'type_ad', 'stage', 'ymd', 'value', 'str_value', 'challengeConsumeTime', 'window_flag',
  ],
};

/** Every request that this client sends to the hall. */
// biome-ignore format: one number a line would take 240 lines
export const REQUEST_IDS = [
  6, 27002, 27007, 27008, 27025, 27038, 27043, 27044, 27045, 27046, 27048, 27049, 27054, 27066, 100001, 100002, 102048,
  105002, 105003, 105004, 105005, 105006, 105007, 105009, 105011, 105012, 105013, 105014, 105020, 105021, 106001,
  106002, 106003, 106004, 106005, 107001, 107002, 107003, 107004, 107005, 107007, 107018, 107019, 107020, 107022,
  107023, 107024, 108002, 108003, 108007, 108009, 108021, 108023, 108024, 108025, 112003, 113001, 113002, 113003,
  113004, 113005, 113006, 113007, 113008, 113009, 113010, 113011, 113012, 113014, 113015, 113016, 113017, 113018,
  113019, 113022, 113023, 113024, 113025, 113027, 113028, 116001, 116002, 116003, 116004, 116005, 116011, 116012,
  116013, 116014, 116019, 116036, 116040, 116048, 116049, 116058, 116059, 116060, 116071, 116094, 117001, 117003,
  117017, 117018, 117029, 117032, 117035, 117036, 117041, 117042, 117045, 117046, 117047, 117048, 117049, 117050,
  117051, 117052, 117053, 117054, 117055, 117056, 117057, 117058, 117059, 117060, 117061, 117062, 117063, 117064,
  117065, 117073, 117075, 117076, 117077, 117078, 117079, 117080, 117081, 117082, 117083, 117084, 117089, 117090,
  117091, 117092, 117093, 117094, 117095, 117096, 117097, 117099, 117102, 117103, 117104, 117105, 119001, 119003,
  119004, 119005, 119006, 119007, 119009, 119010, 119011, 119012, 119014, 123001, 127002, 134001, 134002, 134003,
  134004, 134005, 134006, 134007, 134008, 134009, 134010, 134011, 134012, 134013, 134014, 134015, 134016, 134017,
  134020, 134021, 134028, 134029, 134031, 134032, 134033, 134034, 134035, 134036, 139008, 140001, 140002, 140009,
  141001, 141002, 141003, 141004, 141005, 141006, 141007, 141008, 141009, 141010, 141011, 141012, 141013, 145001,
  145002, 145004, 145006, 148101, 148102, 148103, 148104, 148105, 148106, 148107, 148108, 148109, 148122, 148123,
  148124, 149001, 149002, 149003, 149004, 149006, 149007, 149008, 153008, 155003, 155021, 155022, 155025, 155026,
] as const;

/** What request 108021 says about the situation that asks for activities. */
// biome-ignore format: a short list
export type Parameters = Partial<Record<
  | 'enter_limit' | 'current_gold_num' | 'current_gold2_num' | 'current_play_id' | 'current_room_level' | 'golds_value'
  | 'last_play_id' | 'last_room_level' | 'room_id' | 'game_state' | 'hall' | 'game_id' | 'prop_id' | 'prop_num'
  | 'room_lv' | 'ruletype' | 'room_level' | 'is_win',
  string
>>;
