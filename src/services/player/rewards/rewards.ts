import { AppConfig } from '../../../core/config/AppConfig.ts';
import { D } from '../../../core/config/D.ts';
import { kOrnamentType } from '../../../core/constants/dress.ts';
import { ItemType } from '../../../core/constants/items.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { format } from '../../../core/tools/numbers.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Vec3 } from '../../../engine/math.ts';
import { hub } from '../../../hub.ts';
import type { Quality } from '../../../ui/kit/palette.ts';
import type { Dress } from '../bag.ts';
import { COINS, DIAMONDS, dressOf, type ItemRow } from '../items.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    card: CardRow;
  }
}

/** A card that players collect in their town. */
export interface CardRow {
  star: number;
}

export interface Reward extends Prop {
  /** Given in its place, because the player owns it already. */
  replacement?: Prop;
  /** Where a tap shows what the item is. */
  extra?: { alignMode?: number; Offset?: Vec3 };
}

/** What a cell shows. */
export interface RewardCell {
  prop_id: number;
  /** Address of the remote picture; empty for an item that nobody knows. */
  icon: string;
  name: string;
  count: string;
  /** Of its frame, where the hall's items don't say it. */
  quality?: Quality;
  /** Takes turns with the cell. */
  replacement?: RewardCell;
  tip?: { title: string; desc: string; alignMode: number; offset: Vec3 };
}

const CARDS = { first: 70_000, last: 79_999 };
/** Stands for a town card of no stars. */
const CARD_ITEM = 11_993;
const OWNED = '已拥有,替换为';

/** Town cards show as their stars, all of one number of stars together. */
export function reaward_convert<R extends Reward>(rewards: readonly R[]): R[] {
  const shown: R[] = [];
  const byStar = new Map<number, R>();
  for (const reward of rewards) {
    const { prop_id, prop_num } = reward;
    const card = prop_id >= CARDS.first && prop_id <= CARDS.last ? D.card[prop_id] : undefined;
    const same = card && byStar.get(card.star);
    if (same) {
      same.prop_num = Number(same.prop_num) + Number(prop_num);
      continue;
    }
    const cell = card ? { ...reward, prop_id: CARD_ITEM + card.star } : reward;
    if (card) byStar.set(card.star, cell);
    shown.push(cell);
  }
  return shown;
}

/** The bare number, as players read it. A number written as text stays as it is. */
export function amountOf({ prop_id, prop_num }: Prop): string {
  if (typeof prop_num === 'string') return prop_num;
  if (prop_id === globalData.secondGoldID) return format(prop_num, 2, 2);
  return prop_id === globalData.bgbjgGoldID ? hub.BattleUtils.numToTxtForM(prop_num) : format(prop_num);
}

/** The number with the item's unit or name, as the general popup shows it. */
export function namedAmountOf(prop: Prop): string {
  const item = D.itemList[prop.prop_id];
  if (!item) return amountOf(prop);
  if (item.itemType === ItemType.DRESS) return item.itemName;
  return item.itemUnit ? amountOf(prop) + item.itemUnit + item.itemName : `${item.itemName}*${amountOf(prop)}`;
}

export function cellOf(reward: Reward, count: (prop: Prop) => string): RewardCell {
  const { prop_id, replacement } = reward;
  const item = D.itemList[prop_id];
  const cell: RewardCell = { prop_id, icon: item?.itemIcon ?? '', name: item?.itemName ?? '', count: count(reward) };
  const tip = tipOf(item, reward);
  if (tip) cell.tip = tip;
  return replacement ? { ...cell, name: OWNED, count: OWNED, replacement: cellOf(replacement, count) } : cell;
}

function tipOf(item: ItemRow | undefined, { extra }: Reward): RewardCell['tip'] {
  if (!item?.itemDes || !extra?.Offset) return undefined;
  return { title: item.itemName, desc: item.itemDes, alignMode: extra.alignMode === 2 ? 2 : 3, offset: extra.Offset };
}

/** The burst behind the cells. */
export function effectOf(rewards: readonly Reward[]): string {
  const names: Record<number, string> = { [DIAMONDS]: 'diamond', [COINS]: 'gold', [globalData.secondGoldID]: 'suibei' };
  const [only, more] = rewards;
  return `ab_effect://effect_${(!more && names[only?.prop_id]) || 'libao'}`;
}

/** The dresses among the rewards that can be worn at once. Tells the bag what to ask for anew. */
export function takeIn(rewards: readonly Reward[]): Dress[] {
  const items = rewards.map(({ prop_id, replacement }) => D.itemList[replacement?.prop_id ?? prop_id]);
  const dresses = items.filter((item) => item?.itemType === ItemType.DRESS);
  if (dresses.length < items.length) eventMananger.sendEvent(EventName.on_bag_prop_refresh);
  if (dresses.length) eventMananger.sendEvent(EventName.on_bag_dress_refresh);
  return dresses.flatMap((item) => {
    const dressType = dressOf(item)?.dressType;
    if (dressType == null && AppConfig.DEBUG) {
      hub.UiToast.showToast(`找不到道具[${item?.itemId}]的装扮信息effectParameter`, 5);
    }
    // Voices are chosen for each game.
    if (dressType == null || dressType === kOrnamentType.EFFECT_VOICE) return [];
    return [{ equip_type: dressType, equip_id: item!.effectParameter! }];
  });
}
