/*
 * Prepares demo shots of the town guide, each at a fixed step. In the player's own town, the main
 * city window opens first and the guide opens over it with the step as its argument. In another
 * player's town, the step goes along with the visit instead.
 */
import { enterTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { TownAction } from '../rules/kinds.ts';
import { FriendList } from '../service/friends.ts';
import { GuideStep } from './TownGuideConfig.ts';

/** User ID of the bot whose town is visited. */
const HOST = 123_458;

const showInOwnTown = (step: number) => async () => {
  await enterTown();
  await openForm('UiCityMain');
  await openForm('UiTownGuide', step);
};

export const shots = {
  guideBuild: showInOwnTown(GuideStep.BUILD),
  guideMedals: showInOwnTown(GuideStep.MEDALS),
  guideRaid: async () => {
    await enterTown();
    // No window is opened here directly, because the guide step is the last argument of the visit.
    await hub.townBaseManager.enterOtherTown(TownAction.LOOK, HOST, FriendList.WINNERS, 2, GuideStep.RAID);
  },
};
