/*
 * Prepares demo states of the two tile-turning games, some with the activity's default data and
 * some with a fixed stage of a game passed in as details.
 */
import { overHall } from '../../../../demo/enterHall.ts';
import { inCentre } from '../../centre/centre.shots.ts';

const withData = (name: 'uiActGoldGod' | 'uiActHaiLao', act_type: number, data: object) => {
  const act_id = 2000 + act_type;
  // `act_data` is passed as JSON text, not as an object.
  return overHall(name, { act_id, detail_data: { ret: 1, act_id, act_type, act_data: JSON.stringify(data) } });
};

const hand = [1, 5, 10, 12, 18, 21, 24, 26, 32, 33, 35, 38, 40];
/**
 * In seconds, like `expire_tm`, and an hour ahead, so that the game doesn't count as expired.
 */
const end = Math.floor(Date.now() / 1000) + 3600;
const god = { shoupai: hand, currency: 0, expire_tm: end };
const haul = { all_times: 3, extra_tm: 1, currency: 0 };

/**
 * In `goldGodOver`, 5, 12, 40 and 33 are hits and 128 is a missed 28. With `reborn_flag` -1 and a
 * won amount, the window offers both the extra turn and collecting for 20 diamonds.
 */
export const shots = {
  uiActGoldGod: overHall('uiActGoldGod', { act_id: 2095 }),
  goldGodOver: withData('uiActGoldGod', 95, {
    ...god,
    baopai: [0, 5, 0, 12, 40, 0, 128, 0, 33, 0],
    addition: 18800,
    reborn_flag: -1,
    recv_btn: 20,
    can_fan: false,
  }),
  uiActHaiLao: overHall('uiActHaiLao', { act_id: 2096 }),
  haulWon: withData('uiActHaiLao', 96, {
    ...haul,
    pai_val: [0, 12, 0, 5, 0, 0],
    pai_score: [0, 0, 0, 1, 0, 0],
    use_times: 2,
    gold_num: 8000,
    view_ad: 1,
    recv_cost: 0,
  }),
  haulOver: withData('uiActHaiLao', 96, {
    ...haul,
    pai_val: [0, 12, 0, 5, 0, 24],
    pai_score: [0, 0, 0, 0, 0, 0],
    use_times: 3,
    gold_num: 0,
    view_ad: 1,
    recv_cost: 0,
  }),
  haulInCentre: inCentre(2096),
};
