import { enterTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { TownAction } from '../rules/kinds.ts';

const HOST = 123_458;

const atHome = (step: number) => async () => {
  await enterTown();
  await openForm('UiCityMain');
  await openForm('UiTownGuide', step);
};

export const shots = {
  guideBuild: atHome(1),
  guideMedals: atHome(5),
  guideRaid: async () => {
    await enterTown();
    await hub.townBaseManager.enterOtherTown(TownAction.LOOK, HOST, 0, 2, 3);
  },
};
