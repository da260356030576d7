import type { OnOffKey } from '../../src/core/config/OnOffType.ts';
import type { TableRows } from '../resources.ts';

/** Features that are switched on. */
const ON: OnOffKey[] = [
  'hall_mail',
  'hall_setting',
  'hall_kefu',
  'hall_market',
  'hall_actentrance',
  'hall_diamond_purchase',
  'hall_diamond_inshoprecharge',
  'hall_diamond_outsideshoprecharge',
  'game_signal',
  'hall_rank',
  'hall_specialshop',
  'shop_suibei',
  'exchange_suibei',
  'secondcoin_tips',
  'hall_share',
];

export const onoff: TableRows<'onoff'> = {
  id: 'id',
  // The client looks up some lower ids by number, so these rows start at 101.
  rows: ON.map((key, at) => ({ id: 101 + at, key, ids: 0 })),
};
