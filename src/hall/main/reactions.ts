import { EventAssistant, EventName } from '../../core/events/EventName.ts';
import type { EventKey } from '../../core/events/Events.ts';
import type { Refresh } from './refreshes.ts';

type Refreshes = readonly Refresh[];

// biome-ignore format: a list
/** The parts that are refreshed whenever the hall is shown. */
export const ON_SHOW: Refreshes = [
  'player', 'assistant', 'results', 'level', 'vip', 'fast', 'locks', 'assistantHint', 'lastRules', 'buttons', 'shop',
  'exchange', 'tables', 'achievements', 'news',
];

// biome-ignore format: a list
/** The parts of the hall that are refreshed after a login, once the player's whole record has arrived. */
export const WITH_RECORD: Refreshes = [
  'assistant', 'player', 'fast', 'vip', 'level', 'locks', 'buttons', 'town', 'levelRewards', 'freeCoins',
  'assistantHint', 'call', 'secondCoin', 'counts',
];

// biome-ignore format: a list
/**
 * The parts of the hall that are refreshed on the event `on_reJoin_hall`, when the player returns from another screen.
 */
export const ON_REJOIN: Refreshes = [
  'shop', 'vip', 'activities', 'town', 'supplies', 'dropWaitingPopups', 'noBanner', 'secondCoin', 'achievements',
  'tables', 'freeCoins',
];

// biome-ignore format: a table
export const BY_EVENT: readonly [event: EventKey, refreshes: Refreshes][] = [
  [EventName.on_sys_login, ['activities', 'supplies', 'record', 'shop']],
  [EventName.on_new_day, ['activities', 'freeCoins']],
  [EventName.on_outcome_unknown, ['activities']],
  [EventName.on_gold_to_hall, ['shop', 'vip', 'activities', 'popupsAfterGame', 'supplies', 'secondCoin', 'freeCoins']],
  [EventName.on_match_to_hall, ['activities', 'popups', 'supplies', 'freeCoins']],
  [EventName.on_assistant_to_hall, ['activities', 'supplies', 'freeCoins']],
  [EventName.on_act_scene_all_close, ['call']],
  [EventName.on_get_can_charge_done, ['buttons']],
  [EventAssistant.on_Refresh, ['newAssistant']],
  [EventAssistant.on_GetResult, ['results']],
  [EventName.refresh_freeact_btnstate, ['freeCoins']],
  ['update_Teaching', ['buttons']],
];

/**
 * The parts of the hall that are refreshed when a field of the player's own record has changed, by the name of the
 * field.
 */
export const BY_FIELD: Record<string, Refreshes> = {
  gold_bean: ['fast', 'secondCoin'],
  name: ['player'],
  head: ['player'],
  head_frame: ['player'],
  title: ['player'],
  vip_level: ['vip'],
  // Changes with each payment, after which some offers end.
  vip_exp: ['activities'],
  assistant_id: ['assistant', 'results'],
  account_exp: ['level', 'locks', 'town'],
};
