/*
 * Prepares demo states of the two windows, either opened over the hall or, for the envelope, as a
 * guest who follows a friend's link. `asGuest` returns a function, so the hall is entered and the
 * hub's methods are replaced only when that function runs.
 */
import { escapeText } from '../../../../core/wire/percentTexts.ts';
import { enterHall, overHall } from '../../../../demo/enterHall.ts';
import { openForm } from '../../../../demo/shots.ts';
import { clock } from '../../../../engine/clock.ts';
import { hub } from '../../../../hub.ts';

const friend = (uid: number, name: string, money: number) => ({
  uid,
  name: escapeText(name),
  head: `ab_role_head://${uid}.png`,
  money,
});

/** Opens the envelope through a friend's link. */
const asGuest = (receive_detail?: object[]) => async (): Promise<unknown> => {
  await enterHall();
  hub.miniGame.getStartQuery = () => ({ scene: 1044, query: { uid: '500001', time: `${clock.now()}` } });
  // `JSON.stringify` drops an undefined `receive_detail`, so `asGuest()` produces an envelope that
  // nobody has opened.
  const act_data = JSON.stringify({ min: 2000, max: 20000, shop_id: 2, receive_detail });
  hub.activityService.getActiveDetail = async () => ({ ret: 1, act_id: 2065, act_type: 65, act_data });
  return openForm('UiActFreeHongbao', { act_id: 2065 }, 1);
};

/**
 * `envelopeOpened` has four receivers, which is the limit, so a guest sees it open. Two of them
 * got 18600, and `luckiestIndex` picks the first, at index 1.
 */
export const shots = {
  UiActFreeHongbao: overHall('UiActFreeHongbao', { act_id: 2065 }),
  envelopeOfFriend: asGuest(),
  envelopeOpened: asGuest([
    friend(3, '阿福', 5200),
    friend(5, '江南烟雨中的一把伞', 18600),
    friend(7, '小满', 2100),
    friend(9, '老王', 18600),
  ]),
  UiActHongyunfudai: overHall('UiActHongyunfudai', { act_id: 2081 }),
};
