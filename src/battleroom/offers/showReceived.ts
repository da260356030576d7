import { groupNumbers } from '../../core/tools/objects.ts';
import { hub } from '../../hub.ts';
import type { Reward, RewardCell } from '../../services/player/rewards/rewards.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { E_TIME_TYPE, itemConfig, SONG_JING } from '../model/itemConfig.ts';
import type { Goods } from '../model/RoleData.ts';
import { itemPicture, itemQuality } from './showItem.ts';

const PAGE = 10;

function countOf({ prop_id, prop_num }: Reward): string {
  if (prop_id === SONG_JING) return BattleUtils.numToTxtForM(Number(prop_num));
  const timeType = itemConfig[prop_id]?.timeType;
  if (timeType === E_TIME_TYPE.PERMANENT) return '永久';
  return timeType === E_TIME_TYPE.THIRTY_DAYS ? `${prop_num}天` : `${prop_num}`;
}

const cellOf = (reward: Reward): RewardCell => ({
  prop_id: reward.prop_id,
  icon: itemPicture(reward.prop_id),
  quality: itemQuality(reward.prop_id),
  name: reward.prop_id === SONG_JING ? '松晶' : (itemConfig[reward.prop_id]?.title ?? ''),
  count: countOf(reward),
});

/** What the player has bought or been given in the battle rooms, a page after the other. */
export function showReceived(goods: readonly Goods[]): void {
  const props = goods.map(({ id, num }) => ({ prop_id: id, prop_num: num }));
  const window = { form: 'uiPropRewards_Pelm', cellOf };
  for (const page of groupNumbers(props, PAGE)) hub.UiPropRewards.showProp({ props: page, window });
}
