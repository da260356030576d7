/** For a few names, key and text differ; the text is the event's name on the bus. The comments list the arguments. */
export const EventName = {
  // Start-up, login, network, and events that many parts listen to
  on_update_over: 'on_update_over', // version reached, may be empty
  on_load_remote_config_over: 'on_load_remote_config_over', // number of tables that failed
  on_new_version: 'on_new_version', // {new_version, new_config} or a text to show
  on_load_bundle_ok: 'on_load_bundle_ok',
  on_load_bundle_err: 'on_load_bundle_err', // window name
  on_load_bundle_late: 'on_load_bundle_late', // promise that settles once the awaited window has loaded or failed to load
  on_platform_msg: 'on_platform_msg', // {type, code, info, data}
  on_login_prepare_error: 'on_login_prepare_error',
  on_show_login_window: 'on_show_login_window', // channel, message?
  on_login_jiyan_error: 'on_login_jiyan_error',
  on_http_login_result: 'on_http_login_result', // result of the HTTP login
  on_tcp_login_success: 'on_tcp_login_success',
  on_sys_login: 'on_hall_login',
  on_new_day: 'on_new_day', // midnight in server time
  on_sys_show: 'on_sys_show',
  on_sys_hide: 'on_sys_hide',
  on_dealabtable: 'on_dealabtable',
  closeUnregister: 'closeUnregister',
  on_net_connect: 'on_net_connect', // 1 connected, 2 failed
  on_net_disconnect: 'on_net_disconnect', // 1 unexpectedly, 2 on request
  on_net_tcptryconnect: 'on_net_tcptryconnect',
  on_net_message: 'on_net_message', // bytes
  on_deal_hallmsg: 'on_deal_hallmsg', // message id, message
  on_deal_gamemsg: 'on_deal_gamemsg', // operation id, message
  on_net_delay_change: 'on_net_delay_change',
  on_msg_toserver: 'on_msg_toserver', // message
  on_msg_toclient: 'on_msg_toclient', // message
  on_client_dealmsg: 'on_client_dealmsg', // message
  on_server_dealmsg: 'on_server_dealmsg', // message
  on_net_message_pelm: 'on_net_message_pelm', // data of the second socket
  on_custom_report: 'on_custom_report', // report kind
  on_custom_shushu: 'on_custom_shushu', // analytics event, properties
  on_actpush_shushu: 'on_actpush_shushu', // push data
  on_useronce_shushu: 'on_useronce_shushu', // properties
  on_message_for_ad_developer: 'on_message_for_ad_developer', // {stype}
  debug_custom: 'debug_custom',
  on_user_change: 'on_user_change', // {uid, prop, oldValue, newValue}
  on_user_dress_changed: 'on_user_dress_changed',
  on_setting_change: 'on_setting_change', // key, old value, new value
  on_refused: 'on_refused', // the player is shown why the server refused a request
  on_form_moved_in: 'on_form_moved_in', // a window opens in front of all others
  on_bought: 'on_bought',
  on_update_bgmusic: 'on_update_bgmusic',
  on_uibase_event: 'on_uibase_event', // a kind of EventUIBase, then its values
  on_banner_loaded: 'on_banner_loaded', // [advertisement]
  on_share_success: 'on_share_success',
  on_reJoin_hall: 'on_reJoin_hall', // flag?
  on_gold_to_hall: 'on_gold_to_hall',
  on_match_to_hall: 'on_match_to_hall',
  on_assistant_to_hall: 'on_assistant_to_hall',
  ExchangeData_Update: 'ExchangeData_Update', // [record?, the player's coins?]
  on_sys_init: 'on_sys_init',
  on_sys_loginerr: 'on_sys_loginerr',

  // User, account and hall
  on_commondata_change: 'on_commondata_change',
  on_click_uiaccount_icon: 'on_click_uiaccount_icon',
  on_get_can_charge_done: 'on_get_can_charge_done',
  on_refresh_account_canget: 'on_refresh_account_canget',
  on_feedback_add_picture: 'on_feedback_add_picture',
  on_feedback_remove_picture: 'on_feedback_remove_picture',
  on_change_songjing: 'on_change_songjing',
  on_lock_coin_refresh: 'on_lock_coin_refresh',

  // Tasks and achievements
  on_task_change: 'on_task_change',
  on_refresh_taskItemList: 'on_refresh_taskItemList',
  getAchieveAward: 'getAchieveAward',
  getAchieveLevelAward: 'getAchieveLevelAward',

  // Bag and skins
  on_refresh_bag: 'on_refresh_bag',
  on_bag_itemChange: 'on_bag_itemChange',
  on_bag_get_data: 'on_bag_get_data',
  on_bagItem_selectChange: 'on_bagItem_selectChange',
  on_bagItem_selectDesk: 'on_bagItem_selectDesk',
  on_bag_use_dress: 'on_bag_use_dress',
  on_bag_use_headframe: 'on_bag_use_headframe',
  on_bag_use_voice: 'on_bag_use_voice',
  on_bag_play_voice: 'on_bag_play_voice',
  on_bag_prop_refresh: 'on_bag_prop_refresh',
  on_bag_dress_refresh: 'on_bag_dress_refresh',
  on_bag_use_ornament: 'on_bag_use_ornament',
  on_bag_use_dressup: 'on_bag_use_dressup',
  on_bag_use_specialeffects: 'on_bag_use_specialeffects',
  on_bag_use_hallscene: 'on_bag_use_hallscene',
  on_use_voice: 'on_use_voice',

  // Shop, VIP, summon, exchange
  on_shopshowstate_ref: 'on_shopshowstate_ref',
  on_vipshop_des: 'on_vipshop_des',
  on_vip_levelup: 'on_vip_levelup',
  on_summon_exchange_success: 'on_summon_exchange_success',
  on_summon_preview_item_click: 'on_summon_preview_item_click',
  on_hall_vipchange: 'on_hall_vipchange',
  on_hall_vipchange_level: 'on_hall_vipchange_level',
  duihuan_open_address: 'duihuan_open_address',
  duihuan_select_address: 'duihuan_select_address',
  duihuan_address_close: 'duihuan_address_close',
  duihuan_layer_update: 'duihuan_layer_update',
  on_duihuan_refresh: 'on_duihuan_refresh',
  reqPaymentToS: 'reqPaymentToS',
  fly_gotoPay: 'fly_gotoPay',
  on_pay_activity_refresh: 'on_pay_activity_refresh',

  // Dan tiers and ranking
  on_dan_rank_select_game: 'on_dan_rank_select_game',
  on_dan_season_menu_click: 'on_dan_season_menu_click',
  on_close_rank: 'on_close_rank',

  // Coin-room table flow
  on_desk_win: 'on_desk_win',
  on_desk_lose: 'on_desk_lose',
  on_deskani_rotate: 'on_deskani_rotate',
  DESK_CHANGE: 'DESK_CHANGE',
  GOLD_MATE_SUSS: 'GOLD_MATE_SUSS',
  GOLD_SESSIONS: 'GOLD_SESSIONS',
  SHOW_WAITING_CLOSE_BTN: 'SHOW_WAITING_CLOSE_BTN',
  CLOSE_ROOM: 'CLOSE_ROOM',
  LESS_LOWEST: 'LESS_LOWEST',
  QUIT: 'QUIT',
  AGAIN: 'AGAIN',
  GAME_MATCHING_OVER: 'GAME_MATCHING_OVER',
  RESTART_GAME: 'RESTART_GAME',
  FORCE_TUOGUAN: 'FORCE_TUOGUAN',
  CLICK_TUOGUAN: 'CLICK_TUOGUAN',
  gold_re_start_match: 'gold_re_match',
  gold_match_game: 'gold_match_game',
  on_gold_game_start: 'on_gold_start_game',
  ON_GAME_RECONNECT: 'ON_GAME_RECONNECT',
  on_game_re_coonected: 'on_game_re_coonected',
  ON_GAME_CANCLETUOGUAN: 'ON_GAME_CANCLETUOGUAN',
  on_played_for: 'on_played_for',
  GOLD_FLY: 'GOLD_FLY',
  GOLD_ADMIT_DEFEAT: 'GOLD_ADMIT_DEFEAT',
  on_game_liushui_updata: 'on_game_liushui_updata',
  gold_defeat: 'gold_defeat',
  on_golg_ready: 'on_golg_ready',
  on_update_desk_txt: 'on_update_desk_txt',
  change_double_select_state: 'change_double_select_state',
  on_update_desk_rank: 'on_update_desk_rank',
  on_start_game: 'on_start_game',
  on_fastgame: 'on_fastgame',
  on_game_hongbao_change: 'on_game_hongbao_change',
  on_hailao_zhong: 'on_hailao_zhong',

  // Friend rooms
  on_gamebf_siteon: 'on_gamebf_siteon',
  on_gamebf_siteoff: 'on_gamebf_siteoff',
  on_gamebf_room_chat: 'on_gamebf_room_chat',
  on_gamebf_againgame: 'on_gamebf_againgame',
  on_gamebf__closeroom: 'on_gamebf__closeroom',
  on_gamebf_voted_out: 'on_gamebf_voted_out',
  on_game_desk_init: 'on_gamebf_init',
  quickchat_gamegold: 'quickchat_gamegold',
  on_desk_info_change: 'on_desk_info_change',

  // Tournaments
  on_match_start: 'on_match_start',
  on_match_end: 'on_match_end',
  on_match_game_start: 'on_match_game_start',
  MATCH_MATE_SUSS: 'MATCH_MATE_SUSS',
  MATCH_CHANGE: 'MATCH_CHANGE',
  TEMPLATE_CHANGE: 'TEMPLATE_CHANGE',
  MATCH_NOTICE: 'MATCH_NOTICE',
  MATCH_GAME_START: 'MATCH_GAME_START',
  MATCH_DESK_START: 'MATCH_DESK_START',
  MATCH_LUNCI_START: 'MATCH_LUNCI_START',
  MATCH_JU_START: 'MATCH_JU_START',
  MATCH_AGAIN_JU_START: 'MATCH_AGAIN_JU_START',
  MATCH_WAIT_SHOW: 'MATCH_WAIT_SHOW',
  MATCH_LAST_ROUND: 'MATCH_LAST_ROUND',
  MATCH_REFRESH_TAGID_MATCHLIST: 'MATCH_REFRESH_TAGID_MATCHLIST',
  MATCH_REFRESH_MATCHLIST: 'MATCH_REFRESH_MATCHLIST',
  MATCH_REFRESH_MATCHMAIN: 'MATCH_REFRESH_MATCHMAIN',
  MATCH_ENTER_FAIL: 'MATCH_ENTER_FAIL',
  MATCH_SHOW_REWARD: 'MATCH_SHOW_REWARD',
  MATCH_CANCEL: 'MATCH_CANCEL',
  MATCH_OVER: 'MATCH_OVER',
  MATCH_TO_MATCHMAIN: 'MATCH_TO_MATCHMAIN',
  MATCH_SIMPLERANKINFO: 'MATCH_SIMPLERANKINFO',
  MATCH_RESULT: 'MATCH_RESULT',
  MATCH_UPDATE_JOINUSERS: 'MATCH_UPDATE_JOINUSERS',
  MATCH_INGAME: 'MATCH_INGAME',
  MATCH_GAME_USER_WAIT: 'MATCH_GAME_USER_WAIT',
  MATCH_SHOWVICTORY: 'MATCH_SHOWVICTORY',
  MATCH_CLEARDATA: 'MATCH_CLEARDATA',
  MATCH_SHOWTIP: 'MATCH_SHOWTIP',
  MATCH_SETMJLIMITE_TIME: 'MATCH_SETMJLIMITE_TIME',
  MATCH_GAME_OPERATION: 'MATCH_GAME_OPERATION',
  MATCH_CLOSE_CLOCKTIP: 'MATCH_CLOSE_CLOCKTIP',
  MATCH_DESK_INIT: 'MATCH_DESK_INIT',
  MATCH_ENROLL_TYPE: 'MATCH_ENROLL_TYPE',
  MATCH_REDESKNUM: 'MATCH_REDESKNUM',
  MATCH_REDATA: 'MATCH_REDATA',

  // Mail
  refresh_Mails_List: 'refresh_Mails_List',
  on_mail_change: 'on_mail_change',
  on_mail_selectChange: 'on_mail_selectChange',

  // Activities and live
  on_actbtn_visible_change: 'SET_STATIC_VISIBLE',
  refresh_activity_btn: 'refresh_activity_btn',
  refresh_freeact_btnstate: 'refresh_freeact_btnstate',
  on_refresh_activity: 'on_refresh_activity',
  on_gm_hide: 'on_gm_hide',
  on_act_show: 'on_act_show',
  on_LotteryWheel_get_reward: 'on_LotteryWheel_get_reward',
  on_act_redpoint_refresh: 'on_act_redpoint_refresh',
  on_act_scene_buy: 'on_act_scene_buy',
  on_act_scene_all_close: 'on_act_scene_all_close',
  on_tofra_gift_code_success: 'on_tofra_gift_code_success',
  on_navToAct: 'on_navToAct',
  on_actmain_hide: 'on_actmain_hide',
  enter_maipai_game: 'enter_maipai_game',
  on_live_start: 'on_live_start',
  on_live_end: 'on_live_end',

  // Town
  on_town_enterself: 'on_town_enterself',
  on_town_change: 'on_town_change',
  on_town_event: 'on_town_event',
  on_town_notice: 'on_town_notice',
  on_town_madal_change: 'on_town_madal_change',
  on_town_finish_card: 'on_town_finish_card',
  on_town_boxstar_change: 'on_town_boxstar_change',
  on_town_build_change_tohall: 'on_town_build_change_tohall',
  on_town_madel_showdes: 'on_town_madel_showdes',
  on_town_change_other: 'on_town_change_other',

  // Bounty pass
  on_bounty_change: 'on_bounty_change',
  on_bounty_buy: 'on_bounty_buy',
  on_bounty_rewardstatechanged: 'on_bounty_rewardstatechanged',
  on_bounty_refreshexp: 'on_bounty_refreshexp',
  on_bounty_showrewardtab: 'on_bounty_showrewardtab',
  on_bounty_taskstatechanged: 'on_bounty_taskstatechanged',
  on_bounty_rewardchange: 'on_bounty_rewardchange',
  on_bounty_taskchange: 'on_bounty_taskchange',

  // Season pass
  on_qsl_iconshow: 'on_qsl_iconshow',
  on_qsl_change: 'on_qsl_change',
  on_qsl_buy: 'on_qsl_buy',
  on_qsl_levelstatechanged: 'on_qsl_levelstatechanged',
  on_qsl_refreshexp: 'on_qsl_refreshexp',
  on_qsl_showleveltab: 'on_qsl_showleveltab',
  on_qsl_taskstatechanged: 'on_qsl_taskstatechanged',
  on_qsl_showkelingqueff: 'on_qsl_showkelingqueff',
  on_qsl_redpointchange: 'on_qsl_redpointchange',

  // Make-ten and tile puzzles
  on_c10_task_change: 'on_c10_task_change',
  on_c10_achieve_change: 'on_c10_achieve_change',
  on_refresh_strength: 'on_refresh_strength',
  on_get_infinite_strength: 'on_get_infinite_strength',
  on_c10_dan_change: 'on_c10_dan_change',
  on_c10_dan_sync: 'on_c10_dan_sync',
  on_hide_c10ttl_task_center: 'on_hide_c10ttl_task_center',
  on_notice_close_task_center: 'on_notice_close_task_center',
  on_show_result_button: 'on_show_result_button',
  on_c10ttl_signin_buqian: 'on_c10ttl_signin_buqian',
  on_c10ttl_click_signin: 'on_c10ttl_click_signin',
  on_c10ttl_act_btn_load_over: 'on_c10ttl_act_btn_load_over',
  on_mjxxl_eliminate_rollback: 'on_mjxxl_eliminate_rollback',
  on_mjxxl_delete_handpais_rollback: 'on_mjxxl_delete_handpais_rollback',

  // Raised when another account replaces the one that was logged in. Everything that keeps data of an account discards
  // it then.
  on_account_change: 'on_account_change', // old user id, new user id
} as const;

/** Events between a table client and its in-game windows. */
export const GmeventName = {
  g_uigameresultshow: 'g_uigameresultshow',
  g_uibfgameRecordshow: 'g_uibfgameRecordshow',
  g_refresh_GPS: 'g_refresh_GPS',
  g_show_gps: 'g_show_gps',
  g_uigamemain_ting: 'g_uigamemain_ting',
  g_result_ui_show: 'g_result_ui_show',
  g_uigamemain_ting_btnPress: 'g_uigamemain_ting_btnPress',
  refresh_gold_deskinfo: 'refresh_gold_deskinfo',
  g_againInit: 'g_againInit',
  g_replayOnRestart: 'g_replayOnRestart',
  g_goldPiaofenEnd: 'g_goldPiaofenEnd',
} as const;

/** First argument of `on_uibase_event`. */
export const EventUIBase = {
  on_ui_open: 'on_ui_open',
  on_ui_close: 'on_ui_close',
  on_ui_click: 'on_ui_click',
  on_ui_create: 'on_ui_create',
} as const;

/** Events of the assistant character. */
export const EventAssistant = {
  on_Set: 'on_Set',
  on_Refresh: 'on_Refresh',
  on_GetGift: 'on_GetGift',
  on_Click: 'on_Click',
  on_SpecialTalk: 'on_SpecialTalk',
  on_Hide: 'on_Hide',
  on_GetResult: 'on_GetResult',
  on_SpecialTalkHide: 'on_SpecialTalkHide',
  on_SetGoto: 'on_SetGoto',
} as const;
