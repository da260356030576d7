import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { env } from '../../../engine/env.ts';
import { welcomeNewPlayer } from '../../../net/login/newPlayer.ts';

const gift = (count: number, state: number) => overHall('UiNewGift', { count, state });
/** As the mini-game platform shows it, with its further ways to claim. */
const onPlatform = (count: number) => async () => {
  await enterHall();
  env.miniGame = true;
  await openForm('UiNewGift', { count, state: 2 });
  env.miniGame = false;
};

/** What the account's first login shows, with the gift that comes before the way to the table. */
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
  UiNewPlayerGift: overHall('UiNewPlayerGift'),
  UiHallGuideFour: overHall('UiHallGuideFour'),
  uiNewPlayerActivity: overHall('uiNewPlayerActivity', { is_reward_0: 0, is_reward_1: 0, all_ju: 0 }),
  secondStageGift: overHall('uiNewPlayerActivity', { is_reward_0: 1, is_reward_1: 0, all_ju: 3 }),
};
