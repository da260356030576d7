import { D } from '../../../core/config/D.ts';
import { hub } from '../../../hub.ts';
import { roomRow } from '../../../services/rooms/roomRows.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import type { SecondCoinData } from '../../activities/others/secondCoin.ts';

/** A gift for trying certain rule sets, with the text that announces it. */
export interface Grant {
  rules: readonly number[];
  words: string;
}

const CLAIMED_STATUS = 2;

/** Returns the gift, or null once it has been claimed. With `mode` -1, the data is fetched again. */
export async function loadGrant(mode = 0): Promise<Grant | null> {
  const detail = await hub.activityManager.getSecondCoinDetailInfo(mode).catch(() => null);
  const data = readJsonText<SecondCoinData>(detail?.act_data ?? '');
  const gift = D.rewardConfig[data?.gift_id ?? 0];
  if (!data || data.status === CLAIMED_STATUS || !gift) return null;
  const { trigger_room_list = [] } = data;
  const rules = trigger_room_list.flatMap(({ recommend_room_id }) => roomRow(recommend_room_id)?.playId ?? []);
  return { rules, words: `送${gift.reward_name}` };
}
