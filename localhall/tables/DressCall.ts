import type { TableRows } from '../resources.ts';

/** Periods of the prize draw for skins. */
export const DressCall: TableRows<'DressCall'> = {
  id: 'Callid',
  rows: [
    {
      Callid: 1,
      starttime: Date.parse('2020-01-01T12:00+08:00') / 1000,
      endtime: Date.parse('2099-12-31T12:00+08:00') / 1000,
      shopendtime: Date.parse('2100-01-07T12:00+08:00') / 1000,
      cost_item: 10041,
      cost_num_1: 1,
      cost_num_10: 10,
      reward_itemid: 10042,
      debris_id: 10042,
      bigreward: [20911, 20004],
      preview_reward: [
        6000101, 2000004, 800001, 7000004, 6000004, 700101, 7000003, 8000004, 13000002, 3000002, 2120002,
      ],
      helpinfo: 'ab_text://summon_rule',
      page_id: 101,
    },
  ],
};
