import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { hub } from '../../../hub.ts';
import { askToConfirm } from '../../../net/questions.ts';
import { countOf } from '../../../services/player/me.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { BoxState, StarBoxAction, TownItemID } from '../rules/kinds.ts';
import type { KeyBoxRow, StarBoxRow } from '../rules/tables.ts';
import { townService } from '../service/townService.ts';
import { ensureHammers } from '../shared/ensureHammers.ts';
import { keyBoxOf } from './keyBox.ts';
import { slotOf, starBoxOf } from './starBox.ts';

const OPEN_SOUND = 'audio_town://town_openbox';

/** Opens a box of cards that costs keys, and shows the cards in it. */
export async function openKeyBox(row: KeyBoxRow): Promise<void> {
  const { exchange: priceInKeys } = row;
  if (countOf(TownItemID.TownItem_Key) < priceInKeys) {
    hub.UiToast.showToast('钥匙数量不足');
    return;
  }

  const response = successOrShowRefusal(await townService.exchangeKeyBox(row.Id));
  if (!response) return;

  const box = keyBoxOf(row);
  if (box) box.leftcard = response.leftcard;
  showWonCards(response.reward);
}

/** Opens a box of cards that costs card stars, and shows the cards in it. */
export async function openStarBox(row: StarBoxRow): Promise<void> {
  const manager = hub.townBaseManager;
  const { exchange: priceInStars, cd: waitingTime } = row;
  if (manager.boxStar < priceInStars) {
    hub.UiToast.showToast('牌星数量不足，请前往兑换');
    return;
  }

  const response = successOrShowRefusal(await townService.exchangeTownBox(row.Id, StarBoxAction.OPEN));
  if (!response) return;

  manager.boxStar = response.star;

  // The box can't be opened again until its waiting time has passed.
  manager.recvShopTime[slotOf(row)] = serverTime.now() / 1000;
  const box = starBoxOf(row);
  if (box) {
    box.state = BoxState.COOLING;
    box.remain_time = waitingTime;
  }

  showWonCards(response.reward);
}

/**
 * Ends the waiting time of a star box (a box of cards that is opened with card stars). This costs hammers, so the
 * player is asked first.
 */
export async function resetStarBox(row: StarBoxRow): Promise<void> {
  const { refresh: hammerCost } = row;
  const hasHammers = await ensureHammers(hammerCost);
  if (!hasHammers) return;

  const message = `消耗${hammerCost}个锤子，立刻重置牌箱倒计时？`;
  const isConfirmed = await askToConfirm({ message, ok: '确定', cancel: '取消' });
  if (!isConfirmed) return;

  const response = successOrShowRefusal(await townService.exchangeTownBox(row.Id, StarBoxAction.END_WAITING_TIME));
  const box = starBoxOf(row);
  if (!response || !box) return;

  box.state = BoxState.READY;
  box.remain_time = 0;
}

function showWonCards(items: Prop[]): void {
  hub.AudioHelper.Self?.playClip(OPEN_SOUND);
  showForm('UiGetCard', { items });
  void hub.townBaseManager.medalChange();
}
