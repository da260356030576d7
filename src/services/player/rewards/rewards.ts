import { AppConfig } from '../../../core/config/AppConfig.ts';
import { currencyOfItem } from '../../../core/config/currencies.ts';
import { D } from '../../../core/config/D.ts';
import { kOrnamentType } from '../../../core/constants/dress.ts';
import { ItemType } from '../../../core/constants/items.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { formatItemNum } from '../../../core/tools/numbers.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Vec3 } from '../../../engine/math.ts';
import { hub } from '../../../hub.ts';
import type { Quality } from '../../../ui/kit/palette.ts';
import type { Dress } from '../bag.ts';
import { dressOf, type ItemRow } from '../items.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    card: CardRow;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_bag_dress_refresh: [];
    on_bag_prop_refresh: [];
  }
}

/** A card that players collect in their town. Each card has one or more stars. */
export interface CardRow {
  star: number;
}

export interface Reward extends Prop {
  /** What the player receives instead of the item, because they already own it. */
  replacement?: Prop;
  /** Position of the tip that explains the item after a tap on its cell. */
  extra?: { alignMode?: number; Offset?: Vec3 };
}

/** Content of a cell that shows a received item. */
export interface RewardCell {
  prop_id: number;
  /** Address of the item's picture, or an empty string if the item is unknown or has none. */
  icon: string;
  name: string;
  count: string;
  /**
   * The quality of the item, which determines the color of the cell's frame. Needed only for items that aren't in the
   * table `itemList`.
   */
  quality?: Quality;
  /** What the player has received instead of the item. The cell shows the item and its replacement in turn. */
  replacement?: RewardCell;
  tip?: { title: string; desc: string; alignMode: number; offset: Vec3 };
}

const CARD_IDS = { first: 70_000, last: 79_999 };
/** Adding a number of stars to this gives the id of the item that stands for all town cards with that many stars. */
const CARD_ITEM_BASE = 11_993;
const OWNED_TEXT = '已拥有,替换为';

/** Replaces each town card with the item for its number of stars, and adds up cards with the same number. */
export function reaward_convert<R extends Reward>(rewards: readonly R[]): R[] {
  const converted: R[] = [];
  const rewardsByStars = new Map<number, R>();
  for (const reward of rewards) {
    const card = townCardOf(reward.prop_id);
    const earlierReward = card && rewardsByStars.get(card.star);
    if (!card) {
      converted.push(reward);
    } else if (earlierReward) {
      earlierReward.prop_num = Number(earlierReward.prop_num) + Number(reward.prop_num);
    } else {
      const starsReward = { ...reward, prop_id: CARD_ITEM_BASE + card.star };
      rewardsByStars.set(card.star, starsReward);
      converted.push(starsReward);
    }
  }

  return converted;
}

function townCardOf(itemId: number): CardRow | undefined {
  const isCardId = itemId >= CARD_IDS.first && itemId <= CARD_IDS.last;
  return isCardId ? D.card[itemId] : undefined;
}

/** Returns the number of items as players see it, without the unit. A number given as text stays unchanged. */
export function amountOf({ prop_id, prop_num }: Prop): string {
  if (typeof prop_num === 'string') return prop_num;
  const { isAbbreviatedEarly } = currencyOfItem(prop_id);
  return isAbbreviatedEarly ? hub.BattleUtils.numToTxtForM(prop_num) : formatItemNum(prop_id, prop_num);
}

/** Returns the name and number of items as the general popup shows them. Skins have no number. */
export function namedAmountOf(prop: Prop): string {
  const item = D.itemList[prop.prop_id];
  if (!item) return amountOf(prop);
  if (item.itemType === ItemType.DRESS) return item.itemName;
  return item.itemUnit ? amountOf(prop) + item.itemUnit + item.itemName : `${item.itemName}*${amountOf(prop)}`;
}

/** Returns the content of the cell for a received item. `formatAmount` creates the text for the number of items. */
export function cellOf(reward: Reward, formatAmount: (prop: Prop) => string): RewardCell {
  const { prop_id, replacement } = reward;
  const item = D.itemList[prop_id];
  const cell: RewardCell = {
    prop_id,
    icon: item?.itemIcon ?? '',
    name: item?.itemName ?? '',
    count: formatAmount(reward),
  };

  const tip = tipOf(item, reward);
  if (tip) cell.tip = tip;

  if (!replacement) return cell;
  return { ...cell, name: OWNED_TEXT, count: OWNED_TEXT, replacement: cellOf(replacement, formatAmount) };
}

function tipOf(item: ItemRow | undefined, { extra }: Reward): RewardCell['tip'] {
  if (!item?.itemDes || !extra?.Offset) return undefined;

  const alignMode = extra.alignMode === 2 ? 2 : 3;
  return { title: item.itemName, desc: item.itemDes, alignMode, offset: extra.Offset };
}

/** Returns the address of the visual effect that plays behind the cells of a popup for received items. */
export function effectOf(rewards: readonly Reward[]): string {
  const onlyReward = rewards.length === 1 ? rewards[0] : undefined;
  const { key = 'libao' } = currencyOfItem(onlyReward?.prop_id ?? 0);
  return `ab_effect://effect_${key}`;
}

/**
 * Called after the player has received items: the bag then reloads its list of items, its list of skins, or both.
 * Returns the received skins that can be equipped right away.
 */
export function receiveDresses(rewards: readonly Reward[]): Dress[] {
  const items = rewards.map(({ prop_id, replacement }) => D.itemList[replacement?.prop_id ?? prop_id]);
  const skins = items.filter((item) => item?.itemType === ItemType.DRESS);

  const hasOtherItems = skins.length < items.length;
  if (hasOtherItems) eventMananger.sendEvent(EventName.on_bag_prop_refresh);
  if (skins.length > 0) eventMananger.sendEvent(EventName.on_bag_dress_refresh);

  return skins.map(toDress).filter((dress) => dress !== null);
}

/** Returns what is needed to equip the skin that the item contains, or null if it can't be equipped right away. */
function toDress(item: ItemRow | undefined): Dress | null {
  const dressType = dressOf(item)?.dressType;
  if (dressType == null) {
    if (AppConfig.DEBUG) hub.UiToast.showToast(`找不到道具[${item?.itemId}]的装扮信息effectParameter`, 5);
    return null;
  }

  // Voices are chosen separately for each game.
  if (dressType === kOrnamentType.EFFECT_VOICE) return null;
  return { equip_type: dressType, equip_id: item!.effectParameter! };
}
