import { enterTown, inTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { fineOrTold } from '../../../services/shared/replies.ts';
import { TownAction } from '../rules/kinds.ts';
import type { FriendPage } from '../service/friends.ts';
import { townService } from '../service/townService.ts';
import type { UiTownOther } from '../stage/UiTownOther.ts';

/** Of a computer player in the third street, where all states of a house are to be seen. */
const HOST = 123_458;

/** With bombs, missiles and both pets. */
async function setOut(): Promise<void> {
  await enterTown();
  await hub.userBagManager.getUserBag(0);
  const pet = { lock_state: 1, grade: 3, experience: 0, power_time: 3600 };
  const pet_info = [1, 2, 3].map((pet_id) => ({ ...pet, pet_id }));
  townService.getPetList = async () => ({ ret: 1, pet_info, free_power: 0 });
}

const visiting =
  (action: TownAction, page: FriendPage = 0, rank = 2) =>
  async () => {
    await setOut();
    await hub.townBaseManager.enterOtherTown(action, HOST, page, rank);
  };

/** The earlier window, which opens over the earlier own town. */
const inScene = (action: TownAction) => async () => {
  await setOut();
  const town = fineOrTold(await townService.getTargetTownInfo(HOST))!;
  const form = (await openForm('UiTownOther')) as UiTownOther;
  void form.initScene(HOST, action, town, true, 0, 2, 0);
};

export const shots = {
  UiCityOther: visiting(TownAction.LOOK),
  townRaid: visiting(TownAction.RAID),
  townAttack: visiting(TownAction.ATTACK, 1),
  townCoins: visiting(TownAction.VISIT),
  uitownmain: inTown('uitownmain'),
  UiTownOther: inScene(TownAction.LOOK),
  sceneRaid: inScene(TownAction.RAID),
  sceneAttack: inScene(TownAction.ATTACK),
};
