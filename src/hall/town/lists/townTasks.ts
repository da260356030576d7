import { globalData } from '../../../core/state/GlobalData.ts';
import { showNoReply } from '../../../core/tools/errorMessages.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { TaskStamps } from '../../../core/wire/hall/town.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { countOf } from '../../../services/player/me.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { startQuickGame } from '../../widgets/startQuickGame.ts';
import { GuideStep } from '../guide/TownGuideConfig.ts';
import { cheapestWork } from '../rules/costs.ts';
import { TownAction, TownItemID } from '../rules/kinds.ts';
import { FriendList } from '../service/friends.ts';

/** A daily task of the town. */
export interface TownTask {
  /** Name of the field with the time when the task was last done. */
  stamp: keyof TaskStamps;
  icon: string;
  words: string;
  /** Takes the player to the place where the task can be done. If they lack something for it, offers a game instead. */
  go(): void;
}

/**
 * The number of keys from which the task to open a box of cards leads to the boxes. The cheapest boxes cost no more
 * than that.
 */
const KEYS_NEEDED = 10;

export const TOWN_TASKS: readonly TownTask[] = [
  { stamp: 't1', icon: 'art://item-hammer', words: '修建或修理一次自己的小镇', go: goToBuilding },
  { stamp: 't2', icon: 'art://item-missile', words: '去牌友的小镇拆一次房子', go: goToAttack },
  { stamp: 't3', icon: 'art://item-bomb', words: '去牌友的小镇抢一次锤子', go: goToRaid },
  { stamp: 't4', icon: 'art://item-coin-some', words: '去牌友的小镇捞一次金币', go: goToVisit },
  { stamp: 't5', icon: 'art://item-key', words: '用钥匙打开一次牌盒', go: goToBoxes },
];

/** Points at the button for building. */
function goToBuilding(): void {
  const town = hub.townBaseManager.getLocalTownData(globalData.myUid);
  const neededHammers = cheapestWork(town.building_info);
  const isComplete = neededHammers === null;
  if (isComplete) hub.UiToast.showToast('小镇已经全部建好啦！', 1.5);
  else if (countOf(TownItemID.TownItem_Chuizi) < neededHammers) offerGame('你没有足够的锤子，先去对局获得【锤子】吧');
  else showForm('UiTownGuide', GuideStep.BUILD);
}

function goToAttack(): void {
  const hasCard = countOf(TownItemID.TownItem_AttCard) > 0;
  if (hasCard) void visitFriend(GuideStep.ATTACK, '你没有可以被【拆房子】的牌友，先去对局吧');
  else offerGame('你没有攻击卡，先去对局获得【攻击卡】吧');
}

function goToRaid(): void {
  const hasCard = countOf(TownItemID.TownItem_TuxiCard) > 0;
  if (hasCard) void visitFriend(GuideStep.RAID, '你没有可以被【抢锤子】的牌友，先去对局吧');
  else offerGame('你没有突袭卡，先去对局获得【突袭卡】吧');
}

function goToVisit(): void {
  void visitFriend(GuideStep.VISIT, '你没有可以被【捞金币】的牌友，先去对局吧');
}

function goToBoxes(): void {
  if (countOf(TownItemID.TownItem_Key) < KEYS_NEEDED) {
    offerGame('你没有足够的牌盒钥匙，先去对局获取【牌盒钥匙】吧');
    return;
  }

  hub.townBaseManager.paiheGuide = true;
  showForm('UiTownGuide', GuideStep.MEDALS);
}

/**
 * Enters the town of the player who has won most against this player. If there is no such player, shows `emptyMessage`
 * and offers a game.
 */
async function visitFriend(guideStep: number, emptyMessage: string): Promise<void> {
  const manager = hub.townBaseManager;
  const winners = await withWaitingOverlay(manager.getFriends(FriendList.WINNERS));
  if (!winners) {
    showNoReply();
    return;
  }

  const [topWinner] = winners;
  if (!topWinner) {
    offerGame(emptyMessage);
    return;
  }

  const { target_uid, ranktype, rank } = topWinner;
  void manager.enterOtherTown(TownAction.LOOK, target_uid, ranktype, rank, guideStep);
}

/** Shows a message with a button that takes the player to a table. */
function offerGame(message: string): void {
  showQuestion({ message, ok: '现在就去', cancel: '知道了' }, () => {
    startQuickGame();
  });
}
