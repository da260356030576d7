/*
 * Defines demo scenes of the relief page and its windows, filled with sample details.
 */
import { overHall } from '../../../demo/enterHall.ts';
import { inCentre } from '../centre/centre.shots.ts';

const extra = [
  { advert_extra: 1, use_extra: 0, is_extra: 1 },
  { advert_extra: 2, use_extra: 0, is_extra: 0 },
];
const data = { advert: 1, multiple: 2, is_extra: 0, extra, receive_num: 3000, residue_degree: 5, vip_value: 500 };

const claimWindow = (more: object) => {
  // `more` is spread last so that a scene can replace a default, as `extraRelief` does with
  // `currency`. The details carry this part as a JSON string.
  const act_data = JSON.stringify({ ...data, currency: 0, vip_times: 0, threshold: 3000, ...more });
  return overHall('UiActSubsidy', { act_id: 1074, detail_data: { ret: 1, act_id: 1074, act_type: 74, act_data } });
};

export const shots = {
  uiactpicture_subsidy: inCentre(1074),
  UiActSubsidy: claimWindow({ state: 1 }),
  extraRelief: claimWindow({ state: 2, currency: 1 }),
  uiActSubsidy_bgbjg: overHall('uiActSubsidy_bgbjg', { take_subsidies_num: 1, total_subsidies_num: 3 }),
};
