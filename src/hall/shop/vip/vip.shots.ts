/*
 * Opens the VIP windows at chosen levels. Each shot enters the hall, overwrites the player's level
 * and spending, and then opens one window.
 */
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';

/** Opens a window for a player of the given level who has claimed all level rewards. */
const atLevel = (name: WindowName, vip_level: number, vip_exp: number) => async () => {
  await enterHall();
  Object.assign(me(), { vip_level, vip_exp });
  const state = { free_adv_left_times: 3, day_free_reward: 1, can_recv_vip_lv_reward: [] };
  // Replaced before the window opens, so that it shows this state: a free gift to claim and no
  // level rewards.
  hub.vipManager.getVipPri = async () => state;
  await openForm(name);
};

/**
 * The last argument is in cents, so 45_050 stands for 450.5 yuan.
 */
export const shots = {
  vipHigh: atLevel('UiHallGuiZuVip', 4, 45_050),
  uihallvip: atLevel('uihallvip', 3, 12_000),
  uihallvipnew: atLevel('uihallvipnew', 3, 12_000),
  vipTop: atLevel('UiHallGuiZuVip', 9, 1_200_000),
};
