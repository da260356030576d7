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

/** Modes of `getSecondCoinDetailInfo`. */
const USE_CACHE = 0;
const FETCH_AGAIN = -1;

/** Returns the gift for trying certain rule sets, or null if there is none or it has been claimed. */
export async function loadGrant({ fetchAgain }: { fetchAgain: boolean }): Promise<Grant | null> {
  const mode = fetchAgain ? FETCH_AGAIN : USE_CACHE;
  const detail = await hub.activityManager.getSecondCoinDetailInfo(mode).catch(() => null);
  const data = readJsonText<SecondCoinData>(detail?.act_data ?? '');
  if (!data || data.status === CLAIMED_STATUS) return null;

  const gift = D.rewardConfig[data.gift_id];
  if (!gift) return null;

  // Instead of the rule sets, the activity lists one room of each. A room's `playId` is the id of its rule set.
  const { trigger_room_list: listedRooms = [] } = data;
  const ruleSetIds = listedRooms.flatMap(({ recommend_room_id }) => roomRow(recommend_room_id)?.playId ?? []);
  return { rules: ruleSetIds, words: `送${gift.reward_name}` };
}
