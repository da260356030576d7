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

/** The player's best item of each kind in `DISPLAYED_TYPES`, and how much of it is left. */
export function heldItems(bag: readonly HeldItem[]): { id: number; caption: string; left: string }[] {
  const bestItems = DISPLAYED_TYPES.flatMap((type) => bestItemOfType(bag, type) ?? []);
  return bestItems.map((item) => ({ id: item.id, ...captionFor(item) }));
}

/** Returns the item with the highest level; of several, the one with the lowest id. */
function bestItemOfType(bag: readonly HeldItem[], type: number): HeldItem | undefined {
  const levelOf = ({ id }: HeldItem) => itemConfig[id]!.level;
  const itemsOfType = bag.filter(({ id, num }) => num > 0 && itemConfig[id]?.type === type);
  return itemsOfType.sort((a, b) => levelOf(b) - levelOf(a) || a.id - b.id)[0];
}

function captionFor({ id, num, endtime = 0 }: HeldItem): { caption: string; left: string } {
  const { timeType, useType, type, title } = itemConfig[id]!;
  if (timeType === E_TIME_TYPE.PERMANENT) return { caption: '剩余:', left: '永久' };
  if (timeType === E_TIME_TYPE.THIRTY_DAYS) return { caption: '剩余:', left: BattleUtils.getItemRemainTime(endtime) };
  const caption = NAMED_TYPES.includes(type) ? `${title}:` : '剩余:';
  return { caption, left: useType === USE_TYPE.payment ? `${num}次` : `${num}局` };
}
