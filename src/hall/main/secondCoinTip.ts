import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';
import { offeredRule, type SecondCoinData } from '../activities/others/secondCoin.ts';

/** Stands for the room if the player is in the hall instead of at a table. */
const NO_ROOM = 0;

/** If the player can claim a reward for trying the room of the quick start, shows this reward. */
export async function showSecondCoinTip(tip: Node, label: Label, room: number): Promise<void> {
  const isCurrent = trackLatest(tip);
  tip.active = false;

  const detail = await hub.activityManager.getSecondCoinDetailInfo();
  const data = readJsonText<SecondCoinData>(detail?.act_data);
  if (!data || !isCurrent()) return;

  const quickStartRule = roomRow(room)?.playId ?? 0;
  const isOffered = !!offeredRule(data, NO_ROOM, quickStartRule);
  const reward = D.rewardConfig[data.gift_id ?? 0];
  if (!isOffered || !reward) return;

  label.text = `首玩送${reward.reward_name}`;
  // Hidden while a new player chooses their first game.
  tip.active = !globalData.isFirstGuide;
}
