import { enterHall, overHall } from '../../demo/enterHall.ts';
import { openForm } from '../../demo/shots.ts';
import { env } from '../../engine/env.ts';
import { welcomeNewPlayer } from '../../net/login/newPlayer.ts';

const gift = (count: number, state: number) => overHall('UiNewGift', { count, state });
/** Opens a gift as it looks on the mini-game platform, which has more ways to claim it. */
const onPlatform = (count: number) => async () => {
  await enterHall();
  env.miniGame = true;
  await openForm('UiNewGift', { count, state: 2 });
  env.miniGame = false;
};

/** Opens the welcome window for a new account, with the gift in front of it. */
async function firstLogin(): Promise<void> {
  await enterHall();
  await welcomeNewPlayer();
  await openForm('UiNewGift', { count: 1, state: 1 });
}

export const shots = {
  firstLogin,
  UiNewGift: gift(1, 1),
  firstDayGift: gift(1, 2),
  thirdDayGift: gift(3, 2),
  secondDayOnPlatform: onPlatform(2),
  thirdDayOnPlatform: onPlatform(3),
  uiNewPlayerActivity: overHall('uiNewPlayerActivity', { is_reward_0: 0, is_reward_1: 0 }),
  secondStageGift: overHall('uiNewPlayerActivity', { is_reward_0: 1, is_reward_1: 0 }),
};
