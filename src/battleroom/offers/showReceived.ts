/*
 * Converts goods into the rewards that the shared reward window takes and hands them over in
 * pages, along with cellOf, which supplies the battle rooms' own pictures, names and amounts.
 */
import { groupNumbers } from '../../core/tools/objects.ts';
import { hub } from '../../hub.ts';
import type { Reward, RewardCell } from '../../services/player/rewards/rewards.ts';
import { itemConfig, SONG_JING } from '../model/itemConfig.ts';
import type { Goods } from '../model/RoleData.ts';
import { itemAmountText, itemPicture, itemQuality } from './showItem.ts';

const PAGE_SIZE = 10;

/**
 * An id without an entry in itemConfig gets an empty name. For a thirty-day item the number counts
 * days, so 30 is shown as "30天".
 */
const cellOf = ({ prop_id, prop_num }: Reward): RewardCell => ({
  prop_id,
  icon: itemPicture(prop_id),
  quality: itemQuality(prop_id),
  name: prop_id === SONG_JING ? '松晶' : (itemConfig[prop_id]?.title ?? ''),
  count: itemAmountText(prop_id, Number(prop_num)),
});

/** Shows the items that the player has bought or been given in the battle rooms, one page after another. */
export function showReceived(goods: readonly Goods[]): void {
  const props = goods.map(({ id, num }) => ({ prop_id: id, prop_num: num }));
  const rewardWindow = { form: 'uiPropRewards_Pelm' as const, cellOf };
  // Each page is a separate call: 23 items give pages of 10, 10 and 3.
  for (const page of groupNumbers(props, PAGE_SIZE)) hub.UiPropRewards.showProp({ props: page, window: rewardWindow });
}
