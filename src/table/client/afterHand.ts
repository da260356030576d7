import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { HandResult } from '../handResults.ts';

const isSeen = () => hub.uiManager.getUIVisible('uiGamediss');

/** What comes up over the settlement: a share, rewards, activities, another game; a hand that begins ends it. */
export function afterHand({ players }: HandResult): void {
  const own = players.find(({ user_id }) => user_id === globalData.myUid);
  if (!own) return;
  const offer = async () => {
    if (!isSeen()) return;
    const isShown = await hub.activityManager.checkGoldResultActList(String(own.real_score));
    if (!isShown && isSeen()) void hub.deskManager.checkGoldLeave(null, 2);
  };
  hub.strenghelper.showGameShareDlg_ByMultiple(own.multiple ?? 0, () =>
    hub.userManager.showNextFun(() => void offer()),
  );
}
