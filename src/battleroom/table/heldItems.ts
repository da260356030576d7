import { BattleUtils } from '../model/BattleUtils.ts';
import { E_ITEM_TYPE, E_TIME_TYPE, itemConfig, USE_TYPE } from '../model/itemConfig.ts';

interface HeldItem {
  id: number;
  num: number;
  endtime?: number;
}

const { JIAN_MIAN, BAO_JI, BAO_PEI, BAO_JI_COUNT } = E_ITEM_TYPE;
/** Kinds of items that take effect without being chosen, in the order of display. */
const DISPLAYED_TYPES: readonly number[] = [JIAN_MIAN, BAO_JI, BAO_PEI, BAO_JI_COUNT];
/** Kinds of items that are shown with their name. */
const NAMED_TYPES: readonly number[] = [BAO_PEI, BAO_JI_COUNT];

/** The text next to an item, for example 剩余:3次. */
interface ItemLabel {
  caption: string;
  /** The number of uses left, or the time for items that last. */
  left: string;
  /** What `left` counts; empty for items that last. */
  unit: string;
}

/** The player's best item of each kind in `DISPLAYED_TYPES`, and how much of it is left. */
export function heldItems(bag: readonly HeldItem[]): (ItemLabel & { id: number })[] {
  const bestItems = DISPLAYED_TYPES.flatMap((type) => bestItemOfType(bag, type) ?? []);
  return bestItems.map((item) => ({ id: item.id, ...labelFor(item) }));
}

/** Returns the item with the highest level; of several, the one with the lowest id. */
function bestItemOfType(bag: readonly HeldItem[], type: number): HeldItem | undefined {
  const levelOf = ({ id }: HeldItem) => itemConfig[id]!.level;
  const itemsOfType = bag.filter(({ id, num }) => num > 0 && itemConfig[id]?.type === type);
  return itemsOfType.sort((a, b) => levelOf(b) - levelOf(a) || a.id - b.id)[0];
}

function labelFor({ id, num, endtime = 0 }: HeldItem): ItemLabel {
  const { timeType, useType, type, title } = itemConfig[id]!;
  if (timeType === E_TIME_TYPE.PERMANENT) return { caption: '剩余:', left: '永久', unit: '' };
  if (timeType === E_TIME_TYPE.THIRTY_DAYS) {
    return { caption: '剩余:', left: BattleUtils.getItemRemainTime(endtime), unit: '' };
  }

  const caption = NAMED_TYPES.includes(type) ? `${title}:` : '剩余:';
  return { caption, left: `${num}`, unit: useType === USE_TYPE.payment ? '次' : '局' };
}
