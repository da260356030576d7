import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';

/** Says what the first hand for the second currency brings, until it has been played. */
export async function showSecondCoinTip(tip: Node, words: Label): Promise<void> {
  tip.active = false;
  const detail = await hub.activityManager.getSecondCoinDetailInfo(0);
  const { status, gift_id } = readJsonText(detail?.act_data) ?? {};
  const reward = D.rewardConfig[gift_id];
  if (!reward || status === 2 || !tip.isValid) return;
  words.text = `首玩送${reward.reward_name}`;
  tip.active = !globalData.isFirstGuide;
}
