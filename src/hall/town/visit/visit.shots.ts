import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import { enterTown, inTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { TownAction } from '../rules/kinds.ts';
import { FriendList, type FriendPage } from '../service/friends.ts';
import { townService } from '../service/townService.ts';

/** User ID of a bot whose town is in its third street, with intact and damaged houses and an empty plot. */
const HOST = 123_458;

/** Enters the town as a player who has bombs, missiles and pets. */
async function enterWithItems(): Promise<void> {
  await enterTown();
  await hub.userBagManager.getUserBag(0);
  const pet = { lock_state: 1, grade: 3, experience: 0, power_time: 3600 };
  const pet_info = [1, 2, 3].map((pet_id) => ({ ...pet, pet_id }));
  townService.getPetList = async () => ({ ret: 1, pet_info, free_power: 0 });
}

const visitOnMap =
  (action: TownAction, page: FriendPage = FriendList.WINNERS) =>
  async () => {
    await enterWithItems();
    await hub.townBaseManager.enterOtherTown(action, HOST, page, 2);
  };

/** Opens the window that shows only the town's current street. */
const visitStreet = (action: TownAction) => async () => {
  await enterWithItems();
  const town = successOrShowRefusal(await townService.getTargetTownInfo(HOST))!;
  const form = (await openForm('UiTownOther'))!;
  void form.initScene({ uid: HOST, action, town, page: FriendList.WINNERS, rank: 2 });
};

export const shots = {
  UiCityOther: visitOnMap(TownAction.LOOK),
  townRaid: visitOnMap(TownAction.RAID),
  townAttack: visitOnMap(TownAction.ATTACK, FriendList.ATTACKERS),
  townCoins: visitOnMap(TownAction.VISIT),
  uitownmain: inTown('uitownmain'),
  UiTownOther: visitStreet(TownAction.LOOK),
  sceneRaid: visitStreet(TownAction.RAID),
  sceneAttack: visitStreet(TownAction.ATTACK),
};
