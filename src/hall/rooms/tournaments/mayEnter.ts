import { kShopMenu } from '../../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { commonPropToast } from '../../../core/tools/bubbles.ts';
import type { MatchRecord } from '../../../core/wire/matchTypes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { shortage, signUpFault } from '../../../services/match/entry.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

/** Shows the message below the pressed button. */
const RIGHT = 3;

/** Returns whether the player can enrol. If not, they are told why. */
export function mayEnter(record: MatchRecord, button: Node): boolean {
  const desc = signUpFault(record);
  if (desc) {
    commonPropToast('ui_common://prefab/uiproptoast', 'UiPropToast', { title: '', desc }, button, RIGHT, 2, true);
    return false;
  }
  const lack = shortage(record);
  if (!lack) return true;
  const question = { title: '报名条件', message: lack.text, listed: true, ok: lack.isSold ? '前往商城' : '确定' };
  showQuestion({ ...question, cancel: '取消' }, () => void (lack.isSold && offerMore()));
  return false;
}

async function offerMore(): Promise<void> {
  const isOffered = await hub.activityManager.checkActiveShow(SCENE_TYPE.TYPE_91);
  if (!isOffered) void showForm('uiShoppingMallEx', kShopMenu.COIN);
}
