import { BattleUtils } from '../model/BattleUtils.ts';
import { E_ITEM_TYPE, FACTORS, ITEM_JB_LEVEL, ITEM_PF_LEVEL } from '../model/itemConfig.ts';

/** What a player has laid on the hand, of each kind, as the server numbers it. */
export interface HandCards {
  redouble: number;
  upperlimit: number;
}

const { JIA_BEI, PO_FAN } = E_ITEM_TYPE;

/** The cards that lie there: their strength, and an item that stands for each. */
export function laidCards({ redouble, upperlimit }: HandCards) {
  const cards = [
    { name: '加倍', type: JIA_BEI, level: ITEM_JB_LEVEL[redouble] ?? 0 },
    { name: '破番', type: PO_FAN, level: ITEM_PF_LEVEL[upperlimit] ?? 0 },
  ];
  return cards
    .filter(({ level }) => level)
    .map(({ name, type, level }) => {
      return { name, level, factor: FACTORS[level]!, item: BattleUtils.getLevelEqualItemIDs(level, type)[0]! };
    });
}
