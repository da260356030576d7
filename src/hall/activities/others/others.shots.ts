/*
 * Opens the activity windows with fixed data, over the hall or inside the activity centre, one
 * entry for each view.
 */
import { overHall } from '../../../demo/enterHall.ts';
import { setSession } from '../../../demo/setSession.ts';
import { inCentre } from '../centre/centre.shots.ts';

const picture = {
  ret: 1,
  act_id: 1101,
  act_type: 1,
  act_data: JSON.stringify({ url: 'art://banner-tournament', jump: 1, link: 8 }),
};

export const shots = {
  UiActPullNew: inCentre(1025),
  // In the hall, the offer appears only for the selected rule set.
  uiActSecondCoin: async () => {
    setSession({ selectedRuleID: 411 });
    return overHall('uiActSecondCoin', { act_id: 1091 })();
  },
  uiActSinglePicture: overHall('uiActSinglePicture', { act_id: 1101, detail_data: picture }),
  pictureInCentre: inCentre(1101),
};
